/*
 * Provides the More button, the window it opens and most of the entries listed there. On opening,
 * UIMoreItemView has the creater make an entry for each fragment in its list, leaves out those
 * whose VisibleCondition fails, and adds the rest to its content. A pressed entry runs its own
 * OnPress and closes the window. Several entries use their system without a test when they are
 * initialized, relying on VisibleCondition having been asked first.
 */
#include "activities/tasks/rewardad/RewardAds.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/views/AirplaneScienceSkillListView.h"
#include "app/KelGame.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "app/plugins/PluginManager.h"
#include "app/specs/GameHelpSpec.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "config/types/GuideTarget.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/stock/HeroPieceMgr.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/certification/CertificationController.h"
#include "player/config/DataConfigModel.h"
#include "player/config/UnlockDataProvider.h"
#include "player/ranks/RankSystem.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/TrainGiftDataProvider.h"
#include "progression/tutorial/QuestJumperController.h"
#include "scene/core/SceneContext.h"
#include "scene/layers/UIViewLayer.h"
#include "settings/SettingView.h"
#include "social/mail/MailSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/main/IMainUIProperty.h"
#include "ui/main/entries/MainEntries.h"
#include "worldmap/core/WorldMapSystem.h"

namespace {

// Lists the entries that want to be seen as it opens; each of them closes it.
class UIMoreItemView : public UIAlertBody {
    void OnBind(Binder& node) override { node("Content", mContent); }

    void OnInitializeComponent() override {
        using enum EnumUIMainFragment;
        SceneObjectContext& scenes = Scenes();
        // Entries are added in this order. A fragment left out here doesn't appear in the window,
        // even if it is registered.
        for (EnumUIMainFragment fragment : {Bag, Email, Ranking, Mission, Hero, ActiveSkill, CustomerService, Setting,
                                            King, CertificationEnter, RewardAd, ForumEnter, TrainGiftEntrance}) {
            // The cast gives null for an entry that isn't a MainEntryItem, which is then skipped
            // like one that wasn't made.
            const Ref<MainEntryItem> entry = Cast<MainEntryItem>(scenes.Layer<UIViewLayer>()->Creater.Create(fragment));
            // Has to come before the entry is added: those for mail, heroes and the train gift go
            // through their systems unchecked in OnInitializeComponent, and this test is what
            // vouches for them.
            if (!entry || !entry->VisibleCondition()) continue;
            AddSubItemInstanceToNode(entry, mContent);
            entry->OnPressed = {this, &UIMoreItemView::CloseAlert};
            // The loop itself tests VisibleCondition but not the scenes named in an entry's
            // constructor; the entry learns the present scene here.
            entry->Refresh(scenes.CurrentSceneType());
        }
    }

    Ref<Node> mContent;
};

class UIMoreItem : public MainEntryItem {
public:
    UIMoreItem() : MainEntryItem(Everywhere()) {}

private:
    void OnInitializeComponent() override {
        // The same number as on the mail entry in the window, so unread mail can be noticed
        // without opening it.
        if (Ptr<MailSystem> mail = Systems().Mail()) ShowCount("Num", mail->DataProvider.MailCount.UnReadCountAll);
    }
    void OnPress() override { OpenMoreMenu(); }
};

// ---- its entries ----

class UIBagItem : public MainEntryItem {
public:
    UIBagItem() : MainEntryItem(Everywhere(), QuestJumperPlayerEvent::UIMain_Item) {}

private:
    void OnPress() override {
        Systems().Item()->ShowItemView();
        QuestJumperController::Report(GuideHandType);
    }
};

class UIMailItem : public MainEntryItem {
public:
    UIMailItem() : MainEntryItem(Everywhere()) {}
    bool VisibleCondition() const override { return bool(Systems().Mail()); }

private:
    void OnInitializeComponent() override {
        ShowCount("mNodeMailNum", Systems().Mail()->DataProvider.MailCount.UnReadCountAll);
    }
    void OnPress() override { Systems().Mail()->ShowMailView(); }
};

class UIRankingItem : public MainEntryItem {
public:
    UIRankingItem() : MainEntryItem(HomeAndMap()) {}
    // The level in the configuration is included: if K3 were 8, a base of level 8 would show the
    // entry.
    bool VisibleCondition() const override { return Systems().Rank() && BaseLevel() >= Tuning().RankingCfg.K3; }

private:
    void OnInitGuideObjIdentify() override {
        // The guide is given the root, as this entry binds no button of its own.
        mGuide.AddIdentify(Root(), {Idientify_Index_Enum::Uirankingitem_51004000});
    }
    void OnPress() override { Systems().Rank()->ShowRankView(); }
};

class UIHeroItem : public MainEntryItem {
public:
    UIHeroItem() : MainEntryItem(HomeAndMap(), QuestJumperPlayerEvent::UIMain_Hero) {}
    bool VisibleCondition() const override {
        // The unlock is asked after the system, and the initialization below counts on that system
        // being there.
        return Systems().Hero() && Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::YX);
    }

private:
    void OnBind(Binder& node) override { node("ComposeDot", mComposeDot); }
    void OnInitializeComponent() override {
        // Read once for this entry. The next opening of the window makes a new one and reads it
        // again.
        mComposeDot->SetActive(Systems().Hero()->HeroPieceManager.HasCanComposeHero());
    }
    void OnPress() override {
        Systems().Hero()->ShowHeroView();
        QuestJumperController::Report(GuideHandType);
    }

    Ref<Node> mComposeDot;
};

// The skills of his planes and heroes that he sets off himself.
class UIActiveSkill : public MainEntryItem {
public:
    UIActiveSkill() : MainEntryItem(HomeAndMap()) {}
    bool VisibleCondition() const override {
        // Needs both the system of the planes and the unlock; either one missing hides the entry.
        return Systems().Airforce() && Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::FJSD);
    }

private:
    void OnPress() override { AirplaneScienceSkillListView::Open(); }
};

class UICustomerServiceItem : public MainEntryItem {
public:
    UICustomerServiceItem() : MainEntryItem(Everywhere()) {}

private:
    void OnPress() override { GameHelpSpec::ShowFaq(); }
};

class UISettingItem : public MainEntryItem {
public:
    UISettingItem() : MainEntryItem(Everywhere()) {}

private:
    void OnPress() override { SettingView::Open(); }
};

class UIKingItem : public MainEntryItem {
public:
    UIKingItem() : MainEntryItem(HomeAndMap()) {}
    bool VisibleCondition() const override {
        const UserSession& user = User();
        // All three must hold: a king who is visiting another server or is in a room doesn't see
        // the entry.
        return !user.IsInRoom() && user.IsOfficerKing() && user.IsInSelfServer();
    }

private:
    void OnPress() override { Systems().WorldMap()->ShowBigThroneStatusView(); }
};

class UIForumItem : public MainEntryItem {
public:
    UIForumItem() : MainEntryItem(AtHome()) {}
    // Without an address there is nothing to open, so the entry hides, as it does on the one
    // channel excluded here.
    bool VisibleCondition() const override { return !PublishHelper::IsKEL_ThirdChannel_Android_CN() && !Url().empty(); }

private:
    // Live servers may send it.
    static std::string Url() { return Tuning().Switch.ClientSwitches.ForumURL.Value(); }

    void OnPress() override {
        // The address is read afresh at each call and may have been emptied since the entry was
        // shown.
        if (Url().empty()) return;
        // Must come before the address is opened: that takes the player out of the game, and his
        // return would otherwise count as an ordinary resume.
        KelGame::IgnoreNextResumeWithReload("OpenForum");
        PlatformHelper::OpenURL(Url());
    }
};

// Leads to the train gift, with a mark while a reward waits. The mark follows the provider's
// observer, while the entry itself is checked by the clock.
class UITrainGiftEntrance : public MainEntryItem {
public:
    UITrainGiftEntrance() : MainEntryItem(AtHome()) {}
    bool VisibleCondition() const override {
        return Systems().IAP() && Systems().IAP()->TrainGiftDataProvider.CanShowTrainGift();
    }

private:
    void OnBind(Binder& node) override { node("mSprTrainGiftEntrance", mRewardMark); }

    void OnInitializeComponent() override {
        const auto showMark = [this] {
            const TrainGiftDataProvider& gift = Systems().IAP()->TrainGiftDataProvider;
            // Either of the two rewards is enough for the mark.
            mRewardMark->SetActive(gift.ItemRewardStatus || gift.BuffRewardStatus);
        };
        Systems().IAP()->TrainGiftDataProvider.UpdateTrainGiftObserver.Subscribe({this, showMark}).AddTo(Disposables());
        // Sets the mark for rewards that were waiting before the subscription.
        showMark();
        // The offer can end while the window is open, so the condition is asked again each second.
        Timer::Every(1, {this, &UITrainGiftEntrance::UpdateVisibility}).AddTo(Disposables());
    }

    void OnPress() override { Systems().IAP()->ShowTrainGiftView(); }

    Ref<Node> mRewardMark;
};

// How long a guest may still play, or a minor today.
class CertificationEnter : public MainEntryItem {
public:
    CertificationEnter() : MainEntryItem(AtHome()) {}
    bool VisibleCondition() const override { return Rules().CanShowEnter(); }

private:
    // Fetched at each use, so no reference to the controller is kept beyond the life of the player
    // system.
    static CertificationController& Rules() { return Systems().Player()->CertificationController; }

    void OnBind(Binder& node) override {
        node("mNodeCertification", mCertificationPart)("mNodeCertification/mLblTime1", mCertificationTimeLeft);
        node("mNodeAntiAddiction", mAntiAddictionPart)("mNodeAntiAddiction/mLblTime2", mAntiAddictionTimeLeft);
    }

    void OnInitializeComponent() override {
        // Serves as the clock of this entry: ShowTime doesn't use the number of seconds but works
        // out the time left again at each change.
        Rules().OnLineSec.Subscribe({this, &CertificationEnter::ShowTime}).AddTo(Disposables());
    }

    void ShowTime() {
        const CertificationController& rules = Rules();
        const int64_t now = TimeHelper::GetWorldTimestampInSec();
        // Decides which source of time applies. A new player who has been validated fails both
        // tests below and gets the anti-addiction time.
        const bool isNew = rules.IsNewCertificationPlayer;
        // RemaindSec15 is passed on as it is, being a remainder already. The other two cases hold
        // the moment of the end and need the present time subtracted: an end at 1000 seen at 940
        // leaves 60.
        if (isNew && rules.Status == EnumIDIdentifyStatus::NO_VALIDATION)
            return ShowTimeLeft(/*isAsked=*/true, rules.RemaindSec15.Value());
        if (!isNew && rules.CheckShowCertification())
            return ShowTimeLeft(/*isAsked=*/true, rules.NewerCertificationEndTime - now);
        ShowTimeLeft(/*isAsked=*/false, rules.AntiAddictionEndTime - now);
    }

    // Asked: who he is.
    void ShowTimeLeft(bool isAsked, int64_t seconds) {
        // One part shows at a time, and the text goes to the label of that part.
        mCertificationPart->SetActive(isAsked);
        mAntiAddictionPart->SetActive(!isAsked);
        StyledText& timeLeft = isAsked ? *mCertificationTimeLeft : *mAntiAddictionTimeLeft;
        // An end that has passed gives a negative number, such as 1000 - 1010 = -10, and is shown
        // as zero. The type is spelled out because the literal 0 is an int, and std::max can't
        // deduce one type from both.
        timeLeft.SetText(TimeHelper::GetGameSampleTimeHMSString(static_cast<double>(std::max<int64_t>(seconds, 0))));
    }

    void OnPress() override { Rules().OnClickEnter(); }

    Ref<Node> mCertificationPart, mAntiAddictionPart;
    Ref<StyledText> mCertificationTimeLeft, mAntiAddictionTimeLeft;
};

// Condition, countdown and playing must all use the same type of advertisement, or the time shown
// would belong to another offer.
constexpr auto mainScreenAd = RewardAds::EnumAdType::RANDOM_RWD;

// An advertisement for a reward: hidden, as videos are switched off.
class UIAdItem : public MainEntryItem {
public:
    UIAdItem() : MainEntryItem(AtHome()) {}
    bool VisibleCondition() const override { return RewardAds::ShowEntrance(mainScreenAd); }

private:
    void OnBind(Binder& node) override {
        node("mNodeItem/CCStackPanel/mLayerBuffCD", mTime);
        node("mNodeItem/CCStackPanel/mLayerBuffCD/mLblBuffCD", mTimeLeft);
    }

    void OnInitializeComponent() override {
        // The time is on show while the wait lasts; with no wait, the part is off from the start.
        mTime->SetActive(TimeHelper::GetWorldTimestampInSec() < RewardAds::GetOffer(mainScreenAd).CdTime);
        // Set before the countdown starts, so that its first text already has this form.
        mTimeLeft->Write = &TimeHelper::GetTimeStringBySeconds;
        // Hides the time at the end of the wait, without waiting for a new entry to be made.
        mTimeLeft->Until(RewardAds::GetOffer(mainScreenAd).CdTime, {this, [this] { mTime->SetActive(false); }});
        Timer::Every(1, {this, &UIAdItem::UpdateVisibility}).AddTo(Disposables());
        AdmobHelper::Instance().ReAddRewardAddData();
    }

    void OnPress() override {
        using namespace RewardAds;
        // A copy, so both tests below judge the same offer. The wait must be over and at least one
        // showing left: with CdTime 500, a press at 500 gets the message and one at 501 may go on.
        const Offer offer = GetOffer(mainScreenAd);
        // "There is no video for you just now."
        if (TimeHelper::GetWorldTimestampInSec() <= offer.CdTime || offer.Count <= 0) return ToastOf("jiliguanggao05");
        // Runs when he agrees in the alert; the press alone starts no video.
        const auto agree = [] { PlayAd(mainScreenAd, "", nullptr); };
        // "Watch a short video for a reward?", "Watch"
        UIManager::CreateConfirmAlert(Lang::GetString("jiliguanggao06"), agree, Lang::GetString("jiliguanggao03"));
    }

    Ref<Node> mTime;
    Ref<CountdownLabel> mTimeLeft;
};

}  // namespace

// A tap beside the window closes it as well, so he can leave without choosing an entry.
void OpenMoreMenu() { OpenAlert<UIMoreItemView>()->Alert()->SetClickBGClose(true); }

void RegisterMoreEntries(UIMainItemCreater& creater) {
    using enum EnumUIMainFragment;
    // More itself belongs to the main screen. The fragments below are the ones that the window
    // asks the creater for, and an entry that isn't registered can't be made there.
    creater.RegisterItemType<UIMoreItem>(More);
    creater.RegisterItemType<UIBagItem>(Bag);
    creater.RegisterItemType<UIMailItem>(Email);
    creater.RegisterItemType<UIRankingItem>(Ranking);
    creater.RegisterItemType<UIHeroItem>(Hero);
    creater.RegisterItemType<UIActiveSkill>(ActiveSkill);
    creater.RegisterItemType<UICustomerServiceItem>(CustomerService);
    creater.RegisterItemType<UISettingItem>(Setting);
    creater.RegisterItemType<UIKingItem>(King);
    creater.RegisterItemType<UIForumItem>(ForumEnter);
    creater.RegisterItemType<UITrainGiftEntrance>(TrainGiftEntrance);
    creater.RegisterItemType<UIAdItem>(RewardAd);
    creater.RegisterItemType<class CertificationEnter>(CertificationEnter);  // the fragment hides the class
}
