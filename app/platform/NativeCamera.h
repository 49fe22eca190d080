#pragma once
// The device's camera and album. A callback hears the picture's file in a later frame; after a refusal or a cancel it
// hears nothing.

#include "engine/core/Callback.h"
#include "foundation/utils/device/CameraBridge.h"

class Texture;

namespace NativeCamera {
void TakePicture(Callback<std::string> onPicture);
void PickAlbumPicture(Callback<std::string> onPicture);
Ref<Texture> LoadImageAtPath(const std::string& path);  // none for what is no picture
}  // namespace NativeCamera
