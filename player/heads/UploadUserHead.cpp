/*
 * Two windows: a head enlarged, and the choice between camera and album. OnClickUpload lets the
 * player through to the second one, where Ask opens the source and OnUploadUserHeadImage cuts the
 * photo to a small square JPEG for PicCtrl to send. After the server has told the new version,
 * CloseSelf refreshes the first window and closes the second. The times of the player model are in
 * milliseconds, the clock's in seconds.
 */
#include "player/heads/UploadUserHead.h"

#include "app/KelGame.h"
#include "app/platform/NativeCamera.h"
#include "app/specs/ChannelAlertSpec.h"
#include "assets/content/SpriteImageRefCountCache.h"
#include "engine/draw/Texture.h"
#include "engine/math/Round.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/heads/PlayerHeroIconCtrl.h"
#include "player/heads/PlayerPicCtrl.h"
#include "player/heads/UploadHeroIconView.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

bool IsUploadUnderReview() { return Me().PicVerState == 0 || Me().PicVerState == 3; }
// Divides as a double and keeps the fraction: 1500 ms is still ahead at second 1, but no longer at
// second 2.
bool IsAhead(double worldMs) { return worldMs / 1000 > static_cast<double>(TimeHelper::GetWorldTimestampInSec()); }

// The square in the photo's middle, as heads are square, at most as large as the game shows it.
Ref<Texture> HeadFrom(const Ref<Texture>& photo) {
    // Bytes for each pixel; the offsets below rely on Pixels() giving full rows without gaps.
    constexpr size_t pixelSize = 4;
    const int shorter = std::min(photo->Width(), photo->Height());
    const auto side = static_cast<size_t>(shorter), width = static_cast<size_t>(photo->Width());
    // A photo of 400 by 300 gives side 300, left 50 and bottom 0. Its first row is then copied
    // from byte 200, for 1200 bytes. An odd difference is rounded down.
    const size_t left = (width - side) / 2, bottom = (static_cast<size_t>(photo->Height()) - side) / 2;
    const std::string pixels = photo->Pixels();
    std::string middle;
    for (size_t row = bottom; row < bottom + side; ++row)
        middle.append(pixels, (row * width + left) * pixelSize, side * pixelSize);
    const Ref<Texture> square = Texture::Create(shorter, shorter);
    square->SetPixels(middle);
    constexpr int largest = SpriteImageRefCountCache::LargestSide;
    // Only ever shrinks; a small photo keeps its size.
    return shorter > largest ? square->Scaled(largest, largest) : square;
}

}  // namespace

void UploadUserHead::OnBind(Binder& node) {
    node("Bg", [this] { Close(); });
    node("PlayerHead", mPlayerHead)("Timer", mTimer);
    node("UploadBtn", mUploadButton, &UploadUserHead::OnClickUpload);
    node("UploadHeroIconBtn", mHeroIconButton, [] { UploadHeroIconView::Open(); });
}

void UploadUserHead::SetData(const Ref<PlayerModel>& player) {
    const PlayerSystem& system = *Systems().Player();
    const bool isMySelf = player->Uid == system.PlayerInfo.Uid;
    // Kept for OnGetPicBack, which reads the version from it again after an upload.
    mPlayerModel = player;
    mPlayerHead->SetPlayerInfo(player->Uid, player->PicVer.Value(), /*thumbnailHead=*/false);
    mUploadButton->SetActive(isMySelf && system.HeroIconCtrl.Custom_Pic_Switch);
    mHeroIconButton->SetActive(isMySelf && system.HeroIconCtrl.System_Pic_Switch &&
                               !system.DataConfig.Switch.ItemSwitch.TowerDefence_HideHeroSwitch);
    // A hidden button, on another's head or with uploads switched off, needs neither label nor
    // countdown.
    if (mUploadButton->GetNode()->IsActive()) UpdateUploadButton(/*isInit=*/true);
}

void UploadUserHead::OnGetPicBack() {
    mPlayerHead->SetPlayerInfo(mPlayerModel->Uid, mPlayerModel->PicVer.Value(), /*thumbnailHead=*/false);
    if (mUploadButton->GetNode()->IsActive()) UpdateUploadButton(/*isInit=*/false);
}

void UploadUserHead::UpdateUploadButton(bool isInit) {
    const CurrentPlayerModel& player = Me();
    // The flag changes only the label. While a picture is under review, OnClickUpload refuses in
    // either case.
    const bool tellsOfReview = IsUploadUnderReview() && Tuning().FunctionOn5.picUploadFlag == 0;
    // "Being reviewed", "Upload picture"
    mUploadButton->SetButtonText(Lang::GetString(tellsOfReview ? 4100006 : 4100000));
    // A ban by itself disables the button only when the window opens. On a later refresh the
    // button is left alone, and a click is answered with a toast.
    const bool mustWait = IsAhead(player.PicNextUpdateTime) || (isInit && IsAhead(player.PicBanTime));
    if (!mustWait) return;
    mUploadButton->SetInteractable(false);
    const auto allow = [this] {
        mTimer->SetText("");
        mUploadButton->SetInteractable(true);
    };
    mTimer->Write = &TimeHelper::GetHourTimeStringBySeconds;
    // Waits for the later of the two times, whichever of them stopped him. Rounding up keeps the
    // button from opening early: 1500 ms becomes second 2.
    mTimer->Until(Truncate64(std::ceil(std::max(player.PicNextUpdateTime, player.PicBanTime) / 1000)), {this, allow});
}

void UploadUserHead::OnClickUpload() {
    if (ChannelAlertSpec::IsKEL_CN_LEGAL_GUEST_CANTDO()) return;
    // The button stays enabled during a review, so this check is needed here. Only the first
    // reason that applies is told.
    if (IsUploadUnderReview())
        UIManager::CreateConfirmAlert(Lang::GetString(4100007));  // "Please wait until your last picture has been..."
    else if (IsAhead(Me().PicNextUpdateTime))
        ToastOf(105769);  // "You can't change your picture again yet."
    else if (IsAhead(Me().PicBanTime))
        ToastOf(105770);  // "You may not upload pictures at the moment."
    else
        Systems().Player()->ShowDoUploadView();
}

// ---- camera or album ----

void DoUploadUserHead::OnBind(Binder& node) {
    // Takes the same way as the back key, so a tap outside can't close the window during an upload
    // either.
    node("Bg", [this] { OnKeyBack(); });
    node("Frame/Tip", mTip);
    node("Frame/TakePictureBtn",
         [this] { Ask("CAMERA_CONFIRM", Lang::GetString("camera_confirm"), &NativeCamera::TakePicture); });
    node("Frame/OpenAlbumBtn",
         [this] { Ask("ALBUM_CONFIRM", Lang::GetString("photo_album_confirm"), &NativeCamera::PickAlbumPicture); });
}

void DoUploadUserHead::OnInitializeComponent() {
    // Counts the ban that would come next: after two earlier ones it lasts three times
    // picModelTime.
    const float seconds = Tuning().HeadBan.picModelTime * static_cast<float>(Me().PicBanCount + 1);
    // "Pictures are reviewed. After an offensive one you can't upload..."
    mTip->SetText(Lang::GetString(105779, seconds > 0 ? std::ceil(seconds) / TimeHelper::ONE_DAY : 0.f));
}

bool DoUploadUserHead::OnKeyBack() {
    if (!Systems().Player()->PicCtrl.IsUploading()) CloseSelf();
    // True even when the window stays open, so the key counts as handled during an upload.
    return true;
}

// The first time, he is told why the game wants to use it.
void DoUploadUserHead::Ask(const char* confirmedKey, const std::string& notice, Source source) {
    // Comes before the camera or album is opened, as the return from there resumes the game.
    KelGame::IgnoreNextResumeWithReload("UploadUserHead");
    const Callback<> open(this, [this, source] {
        // Checked when the source is about to open, as an upload may have begun while the notice
        // was still on screen.
        if (!Systems().Player()->PicCtrl.IsUploading()) source({this, &DoUploadUserHead::OnUploadUserHeadImage});
    });
    if (UserDefaultSecured::GetBoolForKey(confirmedKey)) return open();
    // Saved before the notice is answered, so it appears once for each source, even if he doesn't
    // confirm it.
    UserDefaultSecured::SetBoolForKey(confirmedKey, true);
    UserDefaultSecured::Flush();
    UIManager::CreateConfirmAlert(notice, open);
}

void DoUploadUserHead::OnUploadUserHeadImage(const std::string& path) {
    constexpr int jpegQuality = 75;
    // The window may have been closed while he was choosing. Then, or if no picture could be
    // loaded, nothing is sent.
    const Ref<Texture> picture = IsVisible() ? NativeCamera::LoadImageAtPath(path) : nullptr;
    if (!picture) return;
    // CloseSelf is called only after an accepted upload and the version's reply. If sending fails,
    // the window stays open and he can try again.
    Systems().Player()->PicCtrl.DoUpload(HeadFrom(picture)->ToJpeg(jpegQuality), {this, &DoUploadUserHead::CloseSelf});
}

void DoUploadUserHead::CloseSelf() {
    // Refreshes the enlarged head behind this window, so its picture and button match the reply.
    // It also happens when he leaves without uploading.
    Systems().Player()->UpdateUploadView();
    Close();
}
