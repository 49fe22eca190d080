/*
 * Shows a report page by page, in the event's frame for his own and in a window of its own for
 * another player's, and plays the envelope's opening. SetUid starts the loading, OnPages receives
 * the pages, and GotoIdx draws one of them and is the way by which all page changes go. Another's
 * report waits behind a title until he taps to open it. The report's music replaces the game's
 * from the arrival of the pages until the view is destroyed.
 */
#include "activities/kingdom/anniversaryreport/AnniversaryReportViews.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "app/audio/AudioSystem.h"
#include "engine/time/Timer.h"
#include "foundation/utils/ui/UITweenHelper.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "towerdefence/game/assets/AudioManager.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"

namespace AnniversaryReports {

namespace {

constexpr const char* reportMusic = "kel_anniversary1";

// The game and its tower defence have separate players for music, so both are paused and resumed
// together.
void SetOtherMusicPaused(bool paused) {
    Systems().Audio()->SetBgmPause(paused);
    TD::AudioManager::GetInstance().SetMusicPaused(paused);
}

}  // namespace

AnniversaryReportView::AnniversaryReportView() : mActivity(GetActivity<AnniversaryReport>()) {}

void AnniversaryReportView::OnBind(Binder& node) {
    node("Body/mNodeTime", mTime)("HotBG", mBackground)("Body/ScrollView", mScrollView);
    node("Body/ScrollView/Viewport/Content/HotPost", mPoster);
    node("Body/ScrollView/Viewport/Content/mLblReport", mReport);
    node("Body/mNodeRwdRoot", mRewardPart)("Body/mNodeRwdRoot/mNodeRwd", mRewards);
    // After the claim the same page is drawn again, which turns the button to "Claimed" and
    // removes the red dot.
    node("Body/mNodeRwdRoot/mBtnRwd", mClaimButton,
         [this] { mActivity->GetReportRwd({this, [this] { GotoIdx(mShownPage); }}); });
    node("Body/Pages/mBtnOption", mShareButton, [] { Systems().Chat()->ShowShareAnniversaryReportView(); });
    // The arrows need no check of the range, because GotoIdx hides them at either end.
    node("Body/Pages/Left", mLeftButton, [this] { GotoIdx(mShownPage - 1); });
    node("Body/Pages/Right", mRightButton, [this] { GotoIdx(mShownPage + 1); });
    node("Body/Pages/Right/mRedDot", mPresentWaits);
    node("ShareNode", mSharePart)("ShareNode/mLblShareName", mOwnerName);
    node("ShareNode/mBtnOpen", [this] {
        mSharePart->SetActive(false);
        // If the pages haven't arrived yet, this draws nothing; OnPages then finds the title gone
        // and shows page 0 itself.
        GotoIdx(0);
    });
}

void AnniversaryReportView::OnInitializeComponent() {
    for (const Ref<Node>& part : {mLeftButton, mRightButton, mShareButton, mSharePart, mScrollView, mRewardPart})
        part->SetActive(false);
    mTime->SetGameActivity(mActivity);
}

bool AnniversaryReportView::IsOwn() const { return mOwnerUid == Me().Uid; }

void AnniversaryReportView::SetUid(const std::string& uid, const std::string& fullName) {
    // Set before the request: his own pages may come from memory at once, and OnPages asks IsOwn.
    mOwnerUid = uid;
    mOwnerName->SetText(AsTyped(fullName));
    mShareButton->SetActive(IsOwn());
    mActivity->GetViewData(uid, {this, &AnniversaryReportView::OnPages});
}

void AnniversaryReportView::ShowShareTitle() { mSharePart->SetActive(true); }

void AnniversaryReportView::OnPages(const AnniversaryReport::Pages& pages) {
    mPages = pages;
    // Pages may arrive more than once, but the music starts a single time.
    if (!mMusicId) {
        SetOtherMusicPaused(true);
        mMusicId = Systems().Audio()->PlayUIAudio(reportMusic, AudioParam{.IsLoop = true});
    }
    const bool beginsAtPresent = IsOwn() && mActivity->CheckDirectShowRwd();
    // With four pages and the present already seen, he begins at index 3. While the title is up,
    // the pages are just kept.
    if (!mSharePart->IsActive()) GotoIdx(beginsAtPresent ? static_cast<int32_t>(mPages.size()) - 1 : mShownPage);
}

// Draws the page and brings the arrows in line with it: of four pages, index 0 has no left arrow
// and index 3 no right one.
void AnniversaryReportView::GotoIdx(int32_t index) {
    constexpr int32_t pictures = 3;
    const auto count = static_cast<int32_t>(mPages.size());
    mShownPage = index;
    mFurthestPage = std::max(mFurthestPage, index);
    mLeftButton->SetActive(index > 0);
    mRightButton->SetActive(index < count - 1);
    mPresentWaits->SetActive(IsOwn() && !mActivity->RwdReceived);  // on the last page
    // Without pages even index 0 is out of range. The arrows are hidden by now, and nothing else
    // is drawn.
    if (index < 0 || index >= count) return;
    const AnniversaryReportModel& page = *mPages[static_cast<size_t>(index)];
    mScrollView->SetActive(page.IsReport());
    mRewardPart->SetActive(!page.IsReport());
    mBackground->SetHotImageId(page.IsReport() ? "AnniversaryReportPic_BG2" : "AnniversaryReportPic_BG1");
    if (!page.IsReport()) return ShowReward(page);
    // The three pictures repeat: page 2 takes picture 2, page 3 would take picture 0 again.
    mPoster->SetHotImageId("AnniversaryReportPic_" + std::to_string(index % pictures));
    mReport->SetText(page.GetContent());
}

// Another player's present can't be claimed here: his report has none.
void AnniversaryReportView::ShowReward(const AnniversaryReportModel& page) {
    constexpr float cardSide = 80;
    mRewards->SetRewards(page.Rwd, cardSide);
    mClaimButton->SetInteractable(!mActivity->RwdReceived);
    mClaimButton->SetButtonText(Lang::GetString(mActivity->RwdReceived ? "L00005" : "163189"));  // "Claimed", "Claim"
    // Recorded when the page is shown, whether he claims or not; from then on his report opens
    // here.
    if (IsOwn()) mActivity->SetDirectShowRwd(true);
}

void AnniversaryReportView::OnDestroy() {
    // Empty if no pages ever came; then no music was paused either.
    if (mMusicId) {
        AudioSystem& audio = *Systems().Audio();
        // Stopped before the count below, which would otherwise include this view's own music.
        audio.StopAudio(*mMusicId);
        if (audio.GetPlayingAudioByName(reportMusic) == 0)
            SetOtherMusicPaused(false);  // his own report may still play it below
    }
    // For the server's statistics: how far he has read without claiming the present. Nothing depends on it.
    if (!mActivity->RwdReceived && IsOwn()) mActivity->SendCloseRecord(mFurthestPage + 1, mShownPage + 1);
    UIItem::OnDestroy();
}

// ---- another player's report ----

void OtherAnniversaryReportView::Open(const std::string& uid, const std::string& fullName) {
    const auto view = UIManager::CreateActionBarView<OtherAnniversaryReportView>(ViewLayer::ActionBarView,
                                                                                 /*isFullScreen=*/true);
    const auto report = view->AddSubitemToNode<AnniversaryReportView>(view->mContent);
    // Must precede SetUid: with the title up, OnPages holds the pages back until he opens the
    // report.
    report->ShowShareTitle();
    report->SetUid(uid, fullName);
}

void OtherAnniversaryReportView::OnInitializeComponent() {
    CommonEmptyBaseView::OnInitializeComponent();
    // "A Commander's Year"
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("anniversary_report_1"));
    mPageTabs->SetActive(false);
}

// ---- the envelope ----

void AnniversaryReportDlg::Open() { OpenAlert<AnniversaryReportDlg>(); }

void AnniversaryReportDlg::OnBind(Binder& node) {
    node("Close", mClosed, &AnniversaryReportDlg::OnClickEnvelope)("Open", mOpened);
}

void AnniversaryReportDlg::OnClickEnvelope() {
    constexpr float openingSeconds = 1.5f;
    // The closed envelope carries the click, so hiding it keeps a second tap from starting the
    // animation again.
    mClosed->SetActive(false);
    mOpened->SetActive(true);
    UITweenHelper::CustomFaded(mOpened, /*changeInteractable=*/true, openingSeconds, 1, 0);
    // Closes the dialog just as the fade from 1 to 0 is over.
    mEnd = Timer::After(openingSeconds, {this, &AnniversaryReportDlg::CloseAlert});
}

}  // namespace AnniversaryReports
