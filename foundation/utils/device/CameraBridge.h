#pragma once
// The names by which the game and the device speak of camera and album.

namespace NativeCamera {
constexpr const char *Bridge = "NativeCamera", *PictureMessage = "OnNativePicture";  // with the path; empty: cancelled
constexpr const char *CameraMissing = "OnCameraMissing", *AlbumEmpty = "OnAlbumEmpty";  // with the album's folder
}  // namespace NativeCamera
