#pragma once
// The device's camera and album. The callback gets the picture's file in a later frame; it isn't called if the player
// refuses or cancels.

#include "engine/core/Callback.h"
#include "foundation/utils/device/CameraBridge.h"

class Texture;

namespace NativeCamera {
void TakePicture(Callback<std::string> onPicture);
void PickAlbumPicture(Callback<std::string> onPicture);
Ref<Texture> LoadImageAtPath(const std::string& path);  // none for what is no picture
}  // namespace NativeCamera
