/*
 * Requests when the next elf gifts come and how many the player has opened, and shows this on a
 * page with a countdown and a ranking. The page subscribes to Opened, sends the request and fills
 * its labels at each reply; when the countdown ends, the same request can go out again, which
 * keeps the page up to date. A jump closes the pages and leads to a gift on the map. Texts can be
 * replaced by those of the festival that the event is dressed as.
 */
#include "activities/hunts/elfgift/ElfGiftActivity.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "app/localization/LocalizationService.h"
#include "engine/time/DateTime.h"
#include "login/session/SessionSystem.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/WorldMapSystem.h"

namespace ElfGift {

// ---- its requests ----

void ElfGiftActivity::SendOpenViewCMD() {
    const auto onGiftOpened = [this](const SFSObject& reply) {
        // Divided down to whole world seconds, the unit in which the countdown expects it.
        RefreshTime = reply.EnsureGetLong("rt") / DateTime::Second;
        Rd = reply.EnsureGetInt("rd");
        Score = reply.EnsureGetInt("score");
        Opened.OnNext();
    };
    Request("ice.spirit.gift.open").Loading().Send({this, onGiftOpened});
}

void ElfGiftActivity::SendJumpCMD() {
    // The handler captures nothing, so it does not matter that BackToUIMain closes the page that
    // asked. The pages are closed before the map moves, so that the gift's pop-up opens over the
    // map.
    Request("ice.spirit.gift.jump").LeadsOn().Send([](const SFSObject& reply) {
        const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(reply.EnsureGetLong("pt"));
        UIManager::BackToUIMain();
        Systems().WorldMap()->NavigateController().EnterAndTap(User().CurrentServerId, place);
    });
}

std::string ElfGiftActivity::FestiveText(const std::string& key) {
    // Static, so that code without the activity at hand can use it; the event may therefore be
    // missing, and the festival is then left empty.
    const Ptr<ElfGiftActivity> event = GetActivity<ElfGiftActivity>();
    const std::string festival = event ? event->Info.Festival : "";
    return SkinViewExtends::GetLangString({festival}, key);
}

std::string ElfGiftActivity::DressedText(const std::string& key) {
    const Ptr<ElfGiftActivity> event = GetActivity<ElfGiftActivity>();
    // Stricter than FestiveText: a festival name alone is not enough, the event must also be using
    // its skin. Otherwise the plain text is taken.
    return event && event->IsDressed() ? FestiveText(key) : Lang::GetString(key);
}

// ---- its page ----

namespace {

// The Gifts tab is filled by replies and by the countdown, while the ranking is built only when it
// is first opened.
class ElfGiftMainView : public UIItem {
public:
    ElfGiftMainView() : mActivity(GetActivity<ElfGiftActivity>()) {}

private:
    // The values are tab indexes, so their order must match the titles given to InitTabs.
    enum Tab { Gifts, Ranks };

    void OnBind(Binder& node) override {
        node("mNodeTime", mTime)("mTabBtns", mTabs);
        node("mNodeTab1Content", mGiftsTab)("mNodeTab2Content", mRanksTab);
        node("mNodeTab1Content/Scroll/Viewport/Content/mSprPoster", mPoster);
        node("mNodeTab1Content/Scroll/Viewport/Content/mLblTips", mTimeLeft);
        node("mNodeTab1Content/Scroll/Viewport/Content/mLblProgress", mProgress);
        node("mNodeTab1Content/Scroll/Viewport/Content/mLblBuffTips", mScore);
        node("mNodeTab1Content/mNodeBtns/mBtnBuff", [this] { mActivity->SendJumpCMD(); });
    }

    void OnInitializeComponent() override {
        mTime->SetGameActivity(mActivity);
        mTabs->InitTabs({Lang::GetString("elfgift_tab"), Lang::GetString(Lang::Ranking)});
        mTabs->onTabChanged.AddListener({this, &ElfGiftMainView::OnTabChanged});
        ShowFestivalPoster(*mPoster, mActivity->Info);
        // Subscribed before the request is sent, so that no reply can be missed, and tied to the
        // view's disposables so that a closed page is no longer called.
        mActivity->Opened.Subscribe({this, &ElfGiftMainView::OnOpened}).AddTo(Disposables());
        mActivity->SendOpenViewCMD();
    }

    // Runs at every reply, not just the first, so each label is set anew here.
    void OnOpened() {
        const ElfGiftActivity& event = *mActivity;
        // Japanese puts the time on a line of its own.
        const bool isJapanese = LocalizationService::Instance().CurrentLanguageAbbr() == "ja";
        mTimeLeft->Pattern = Lang::GetString("refresh_countdown", isJapanese ? "\n{0}" : "{0}");
        // Pattern and OnTick are set before AskForNext, which sets the countdown going. If that
        // returns false there is no next time to wait for, and the text about the last gifts is
        // shown instead of a phase.
        mTimeLeft->OnTick = {this, &ElfGiftMainView::ShowPhase};
        if (!AskForNext(*mTimeLeft, event.RefreshTime, event, {mActivity, &ElfGiftActivity::SendOpenViewCMD}))
            mProgress->SetText(Lang::GetString("elfgift_last"));  // "The last gifts of this event are waiting..."
        // "Gifts that you have opened: {0}", and his score on the next line.
        mScore->SetText(
            Format(ElfGiftActivity::FestiveText("chrisgift_5"), Format("<color=#4AFF52FF>{0}</color>", event.Rd)) +
            Lang::GetString("chrisgift_6", event.Score));
    }

    void ShowPhase(int32_t secondsLeft) {
        constexpr int32_t soonSeconds = 1200, atOnceSeconds = 600;
        const char* text = "chrisgift_2";                       // "Gifts are waiting on the map..."
        // The tests go from long to short and the later one wins: 1500 seconds left keep the first
        // text, 900 take the second and 300 the third. Exactly 1200 still has the first, exactly
        // 600 the second.
        if (secondsLeft < soonSeconds) text = "chrisgift_3";    // "The elves are on their way..."
        if (secondsLeft < atOnceSeconds) text = "chrisgift_4";  // "New gifts are about..."
        mProgress->SetText(ElfGiftActivity::DressedText(text));
    }

    void OnTabChanged(int32_t index) {
        mGiftsTab->SetActive(index == Gifts);
        mRanksTab->SetActive(index == Ranks);
        if (index != Ranks) return;
        // Created once and kept, but the ranks are requested at each visit to the tab, as scores
        // change in the meantime.
        if (!mRankView) {
            mRankView = AddSubitemToNode<ActivityRankRewardPlayerView>(mRanksTab);
            mRankView->ShowHelp();
        }
        mRankView->AskRanks(mActivity->Request("ice.spirit.gift.rank").Loading());
    }

    const Ref<ElfGiftActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mGiftsTab, mRanksTab;
    Ref<UIHotImage> mPoster;
    Ref<CountdownLabel> mTimeLeft;
    Ref<StyledText> mProgress, mScore;
    Ref<ActivityRankRewardPlayerView> mRankView;
};

}  // namespace

// Stands below the page's class because it names it, and that class is known only in this file.
ACTIVITY_MAKER(ElfGiftActivity, ElfGiftMainView)

}  // namespace ElfGift
