/*
 * Moves through four guide pages with a single per-frame step, which glides the scroll area
 * towards the page chosen last. The button, the wheel and a released drag only choose that page
 * through ShowPage, which restarts the glide and lights the page's lamp. Skipping and going on
 * from the last page both lead to the start window for signing in.
 */
#include "settings/account/glacier/FirstBeginView.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/device/Input.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "engine/ui/controls/ScrollArea.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "settings/account/glacier/LoginViews.h"
#include "ui/ViewParts.h"
#include "ui/effects/AdvancedImage.h"

namespace GlacierAccount {

namespace {

// Must be at least 2, or PlaceOf divides by zero.
constexpr int32_t pageCount = 4;

// Some of the publisher's games bring pictures of their own, which have the games' code names.
std::string PosterOf(EnumGlacierGame game, size_t page) {
    constexpr const char* posters[pageCount] = {"poster_bg_", "poster_safe_bg_", "poster_link_bg_", "poster_share_bg_"};
    switch (game) {
        case EnumGlacierGame::MARSH: return std::string(posters[page]) + "marsh";
        case EnumGlacierGame::COPPER_HILL: return std::string(posters[page]) + "fennel";
        default: return "";
    }
}

// The scroll position of a page: the four lie at 0, 1/3, 2/3 and 1.
float PlaceOf(int32_t page) { return static_cast<float>(page) / (pageCount - 1); }

}  // namespace

void GAFirstBeginView::OnBind(Binder& node) {
    node("mGuideSCV/Viewport/Content/GuideSCVItem{0}/mGuideImg", mPictures, pageCount);
    node("mGuideSCV", mScroll)("mBottomNode/mToggles/Toggle{0}/On", mLamps, pageCount);
    node("mBottomNode/mNextTipLb", &GAFirstBeginView::GoOn);
    node("mSkipOverLb", &GAFirstBeginView::EndGuide);
}

void GAFirstBeginView::OnInitializeComponent() {
    for (size_t page = 0; page < mPictures.size(); ++page)
        if (const std::string poster = PosterOf(SettingInfo().GameType, page); !poster.empty())
            mPictures[page]->SetSprite(SpriteCollectionManager::GetSprite(poster));
    mScroll->WheelStep = 0;  // each turn of the wheel is a whole page
    ShowPage(0);
    Timer::EveryFrame({this, &GAFirstBeginView::GlideToPage}).AddTo(Disposables());
}

void GAFirstBeginView::ShowPage(int32_t index) {
    mPage = index;
    mGlideSeconds = 0;
    mIsGliding = true;
    for (int32_t i = 0; i < pageCount; ++i) mLamps[i]->SetActive(i == index);
}

// When the finger leaves a page halfway, this page or the next one glides into place.
void GAFirstBeginView::GlideToPage() {
    constexpr float glidesPerSecond = 4, nearlyThere = 0.001f;
    const float place = mScroll->NormalizedPosition().x;
    // Kept before it is overwritten, so that a release shows for exactly one frame.
    const bool wasDragging = mWasDragging;
    mWasDragging = mScroll->IsDragging();
    if (mWasDragging) return;
    // A release at 0.55 gives 0.55 * 3 = 1.65, which rounds to page 2, counted from 0.
    if (wasDragging) ShowPage(std::clamp(static_cast<int32_t>(std::lround(place * (pageCount - 1))), 0, pageCount - 1));
    const float wheel = Input::WheelMovement().y;
    // Turns during a glide are ignored, or one long turn would run through several pages.
    if (wheel != 0 && !mIsGliding) ShowPage(std::clamp(mPage + (wheel < 0 ? 1 : -1), 0, pageCount - 1));
    if (!mIsGliding) return;
    mGlideSeconds += static_cast<float>(Clock::FrameTime());
    // The weight reaches 1 after a quarter of a second, so the last step lands exactly on the
    // page.
    const float next = std::lerp(place, PlaceOf(mPage), std::min(mGlideSeconds * glidesPerSecond, 1.0f));
    mScroll->SetNormalizedPosition({next, 0});
    mIsGliding = std::abs(next - PlaceOf(mPage)) > nearlyThere;
}

void GAFirstBeginView::GoOn() {
    if (mPage + 1 == pageCount) return EndGuide();
    ShowPage(mPage + 1);
}

void GAFirstBeginView::EndGuide() {
    // Stored after a skip, too. InitOpenView reads this key and then leaves the guide out.
    UserDefaultSecured::SetBoolForKey(firstLoginKey, true);
    UserDefaultSecured::Flush();
    Ui().CreateBaseView<GALoginMainView>();
}

}  // namespace GlacierAccount
