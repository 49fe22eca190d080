/*
 * Gets a picture from the camera or the album through the phone's bridge, and makes a texture from
 * a picture's file.
 */
#include "app/platform/NativeCamera.h"

#include "engine/core/Log.h"
#include "engine/device/PhoneBridge.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"

namespace {

void AskForPicture(const char* source, Callback<std::string> onPicture) {
    // Each source asks for permission under its own name; a refusal ends here, before any listener
    // is set.
    if (!PhoneBridge::Call(NativeCamera::Bridge, "requestPermission", {source}).ToBool()) return;
    // The listener must be there before the source opens, or an early answer would be lost.
    PhoneBridge::Hear(NativeCamera::PictureMessage, [onPicture](const std::string& path) {
        if (!path.empty()) onPicture(path);
    });
    PhoneBridge::Call(NativeCamera::Bridge, source);
}

}  // namespace

void NativeCamera::TakePicture(Callback<std::string> onPicture) { AskForPicture("takePicture", std::move(onPicture)); }

void NativeCamera::PickAlbumPicture(Callback<std::string> onPicture) {
    AskForPicture("pickAlbumPicture", std::move(onPicture));
}

Ref<Texture> NativeCamera::LoadImageAtPath(const std::string& path) {
    // Stays null if the file can't be read or its bytes can't be decoded.
    Ref<Texture> picture;
    if (const std::optional<std::string> bytes = Files::Read(path))
        Guard("the picture " + path, [&] { picture = Texture::FromPicture(*bytes); });
    return picture;
}
