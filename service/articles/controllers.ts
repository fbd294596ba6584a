import { Controllers } from '../framework/method';
import { uploadPicture } from '../shared/attachments';
import { categoriesController } from './categories.controller';
import { postMethods, publicPostController } from './post.controller';
import { getPostComments, reactionMethods } from './reactions';
import { rights } from './scope';

const forAllUsers = { ...postMethods, GetPostComments: getPostComments };

export const articleControllers: Controllers = {
  'Core/Post': { ...forAllUsers, ...reactionMethods, UploadPostImage: uploadPicture(rights.write) },
  'Member/Post': forAllUsers,
  'Public/Post': publicPostController,
  'Core/Categories': categoriesController,
  'Member/Categories': categoriesController,
};
