/*
 * Defines the buttons of the main screen's bottom menu and right-hand column and registers each
 * under its fragment, so that UIMainItemCreater can make them. An entry names its scenes in its
 * constructor, finds its nodes in OnBind, subscribes to game data in OnInitializeComponent and
 * opens a view or changes the scene when pressed. Where VisibleCondition depends on changing data,
 * a subscription or a timer calls UpdateVisibility to have it asked again. Systems can be absent,
 * so the entries test for them before they subscribe or decide to be seen.
 */
#include "ui/main/entries/MainEntries.h"

#include "alliance/core/AllianceSystem.h"
#include "app/platform/PublishHelper.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingSystem.h"
#include "city/operations/BuildOperationSystem.h"
#include "config/types/GuideTarget.h"
#include "engine/time/Timer.h"
#include "login/session/AwayRefusals.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/config/UnlockDataProvider.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "progression/quests/QuestSystem.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/core/SceneContext.h"
#include "towerdefence/TDSystem.h"
#include "ui/ViewParts.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/effects/ImageExtension.h"
#include "ui/main/IMainUIProperty.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/march_views/watchtower/WorldMapEnemyController.h"
#include "worldmap/tools/search/FindMonsterRewardView.h"
#include "worldmap/tools/search/WorldMapSearchMonsterController.h"

namespace {

// ---- the bottom menu ----

class UIKindomsItem : public MainEntryItem {
public:
    // Leads to the world map and, for a player who is there already, to the list of servers. The
    // icon is grey until the map may be entered.
    UIKindomsItem() : MainEntryItem(Everywhere(), QuestJumperPlayerEvent::UIMain_World) {}

private:
    void OnBind(Binder& node) override { node("m_world", mWorld); }

    void OnInitializeComponent() override {
        const auto grayWhileLocked = [this] {
            // The system is fetched anew at each change of the base's level, as it may be missing
            // at one time and there at another. Without it the button counts as locked.
            Ptr<WorldMapSystem> world = Systems().WorldMap();
            ShowLocked(mWorld, !world || !world->DataRef().IsSelfPassGoToWorldMapLimit());
        };
        City().BaseLevel.Subscribe({this, grayWhileLocked}).AddTo(Disposables());
    }

    void OnPress() override {
        if (IsRefusedInSinglePVP()) return;
        // Looking at the list isn't reported to the quest jumper; the jump to the map below is.
        if (CanLookAround()) return Systems().WorldMap()->ShowServerListView();
        WorldMapJumper().Goto();
        QuestJumperController::Report(GuideHandType);
    }

    // On the map, the button shows the other kingdoms.
    static bool CanLookAround() {
        // In a room or during the tutorial, a press on the map goes on to the jumper instead of
        // the list.
        return Scenes().CurrentSceneType() == SceneType::BigMap && !User().IsInRoom() && !GuideProvider::IsInTutorial();
    }

    Ref<Node> mWorld;
};

class UIHomeEnterItem : public MainEntryItem {
public:
    UIHomeEnterItem() : MainEntryItem(Everywhere()) {}

private:
    void OnPress() override { HomeJumper().Goto(); }
};

class UITDEnterItem : public MainEntryItem {
public:
    UITDEnterItem() : MainEntryItem(Everywhere()) {}

private:
    void OnBind(Binder& node) override {
        // Bound to the same OnPress as the entry itself, so both ways go through the checks there.
        node("Btn", mButton, &UITDEnterItem::OnPress);  // a button of its own: the towers' lessons end with its press
        node("Num", mSkillMark);
    }

    void OnInitGuideObjIdentify() override { mGuide.AddIdentify(mButton, {Idientify_Index_Enum::Uitdenteritem_1070}); }

    void OnInitializeComponent() override {
        // The mark follows the observable directly through Node::SetActive. Without the system
        // there is nothing to follow, and it keeps the template's state.
        if (Ptr<TDSystem> towers = Systems().TDSys())
            towers->TowerDataProvider->CanUseTowerSkill.Subscribe({mSkillMark, &Node::SetActive}).AddTo(Disposables());
    }

    void OnPress() override {
        // Despite its name, this switch enables the tower defence.
        Ptr<TDSystem> towers = Systems().TDSys();
        if (!towers || !Tuning().Switch.ItemSwitch.TowerDefence_HideHeroSwitch) return;
        // From there no button leads back into the match.
        if (!IsRefusedInSinglePVP()) towers->EnterTowerGame(/*showHangUpAlert=*/false);
    }

    Ref<Node> mButton, mSkillMark;
};

// Opens the alliance views. Its lock and glow depend on several systems and are therefore polled,
// while the number on the red dot is subscribed to.
class UIAllianceItem : public MainEntryItem {
public:
    UIAllianceItem() : MainEntryItem(HomeAndMap()) {}
    bool VisibleCondition() const override { return bool(Systems().Alliance()); }

private:
    static bool IsUnlocked() { return Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::LM); }

    void OnBind(Binder& node) override {
        node("m_alliance", mAlliance);
        node("m_allianceAni", mAllianceGlow);
    }

    void OnInitializeComponent() override {
        // Without the alliance system there is no number to show, and the next line would go
        // through a null pointer. The timer isn't started either.
        if (!VisibleCondition()) return;
        ShowCount("m_allianceRedDotNode", Systems().Alliance()->AllianceMgr.RedDotInfo->MainEntryTipNumber);
        // Unlocking, tutorial, buildings and chapters are asked four times a second instead of
        // being watched one by one.
        Timer::Every(0.25, {this, &UIAllianceItem::OnTick}).AddTo(Disposables());
        // Saves the first quarter of a second, in which the template's look would show.
        OnTick();
    }

    void OnTick() {
        // The debug window can close the systems behind the main screen.
        if (!Systems().Player() || !Systems().Building()) return;
        const bool isInTutorial = GuideProvider::IsInTutorial();
        // The lock must be settled before the glow, because NeedsInvitation reads mIsGray. During
        // the tutorial the lock stays as it was and the glow is off; the first tick afterwards
        // brings both up to date.
        if (!isInTutorial) GrayWhileLocked();
        mAllianceGlow->SetActive(!isInTutorial && NeedsInvitation());
    }

    void GrayWhileLocked() {
        const bool isLocked = !IsUnlocked();
        // Redraws on a change alone. As mIsGray starts as false, an alliance button that is
        // unlocked from the start keeps the template's look, which must be the unlocked one.
        if (std::exchange(mIsGray, isLocked) != isLocked) ShowLocked(mAlliance, isLocked);
    }

    // A glow invites players who have never had an alliance.
    bool NeedsInvitation() const {
        // With the War Room at level 3, 3 > 2 holds and the glow shows whatever the chapters do.
        // At level 2 an active chapter suppresses it. The test for a missing quest system must
        // stand before the call on it.
        const CurrentPlayerModel& player = Me();
        if (mIsGray || player.IsInAlliance() || !player.IsFirstJoin.Value()) return false;
        // Until his War Room has level 3, the chapters guide him.
        return City().GetMaxLvOfBuildByType(EnumBuildingType::RTS_CLIMB) > 2 || !Systems().Quest() ||
               !Systems().Quest()->ChapterQuestController.IsChapterTaskActive();
    }

    void OnPress() override {
        // Asks again instead of using mIsGray, which can be a tick old and isn't updated during
        // the tutorial. A press while locked does nothing.
        if (IsUnlocked()) Systems().Alliance()->ShowAllianceListIfNoAlliance(/*needGuide=*/false);
    }

    Ref<Node> mAlliance, mAllianceGlow;
    bool mIsGray = false;
};

// ---- the right-hand column ----

class UIWatchTowerItem : public MainEntryItem {
public:
    UIWatchTowerItem() : MainEntryItem(HomeAndMap()) {}
    // The order matters: Enemies() goes through the world map system without a test of its own.
    bool VisibleCondition() const override { return Systems().WorldMap() && Enemies().Count() > 0; }

private:
    static decltype(WorldMapEnemyController::Enemies)& Enemies() {
        return Systems().WorldMap()->EnemyController().Enemies;
    }

    void OnInitializeComponent() override {
        if (!Systems().WorldMap()) return;
        // One handler serves both number and visibility, so the entry vanishes with the last
        // enemy.
        const auto show = [this] {
            Badge("watchTower_red_dot")->SetDigital(Enemies().Count());
            UpdateVisibility();
        };
        Enemies().ObserveCountChanged().Subscribe({this, show}).AddTo(Disposables());
        // Covers the enemies that were there before the subscription.
        show();
    }

    void OnPress() override {
        // Of several watchtowers the highest counts. If he has none, or the panels' system is
        // missing, the press does nothing.
        Ptr<BuildingModel> tower = City().getMaxLvBuildByType(EnumBuildingType::WATCH_TOWER);
        if (tower && Systems().BuildOperation())
            Systems().BuildOperation()->WatchtowerHandler.ShowWatchtowerView(tower);
    }
};

// Warns while the city burns and leads to the view of its defence.
class UIBurnItem : public MainEntryItem {
public:
    UIBurnItem() : MainEntryItem(HomeAndMap()) {}

    bool VisibleCondition() const override {
        Ptr<PlayerSystem> player = Systems().Player();
        // The last second counts as burning: with a stamp of 1000 the entry shows at 1000 and is
        // gone at 1001.
        return player && TimeHelper::GetWorldTimestampInSec() <= player->WorldInfoDataProvider.WorldInfo.CityFireStamp;
    }

private:
    void OnInitializeComponent() override {
        // The fire ends by the clock, with no change of data to subscribe to, so the condition is
        // asked each second.
        Timer::Every(1, {this, &UIBurnItem::UpdateVisibility}).AddTo(Disposables());
    }

    void OnPress() override {
        if (Ptr<BuildOperationSystem> panels = Systems().BuildOperation())
            panels->CityDefenseHandler.ShowCityDefenseView();
    }
};

// Shows how many helps wait in the alliance. The number adds two counts, and both must be watched
// for it to stay right.
class UIHelpItem : public MainEntryItem {
public:
    UIHelpItem() : MainEntryItem(HomeAndMap()) {}

    bool VisibleCondition() const override { return WaitingHelps() > 0 && !User().IsInRoom() && Me().IsInAlliance(); }

private:
    static int32_t WaitingHelps() {
        Ptr<AllianceSystem> alliance = Systems().Alliance();
        // Zero makes VisibleCondition fail, so a missing system hides the entry.
        if (!alliance) return 0;
        return alliance->AllianceMgr.MyAlliance->Helpcount.Value() +
               alliance->HelpCtrl.AssistHelpObservableCount.Value();
    }

    void OnBind(Binder& node) override { node("HelpBtn", mHelpButton); }

    void OnInitializeComponent() override {
        if (PublishHelper::IsChinaChannel())
            mHelpButton->SetSprite(SpriteCollectionManager::GetSprite("allianceHelp_zh"));
        Ptr<AllianceSystem> alliance = Systems().Alliance();
        if (!alliance) return;
        const auto show = [this] {
            Badge("help_red_dot")->SetDigital(WaitingHelps());
            UpdateVisibility();
        };
        alliance->AllianceMgr.MyAlliance->Helpcount.Subscribe({this, show}).AddTo(Disposables());
        alliance->HelpCtrl.AssistHelpObservableCount.Subscribe({this, show}).AddTo(Disposables());
        // Membership is part of VisibleCondition, so joining or leaving must refresh the entry
        // even if neither count changes.
        Me().AllianceId.Subscribe({this, show}).AddTo(Disposables());
    }

    void OnPress() override { Systems().Alliance()->ShowAllianceHelpView(); }

    Ref<Image> mHelpButton;
};

// The map's search. Until he has taken the day's box for hunting monsters, the box is shown instead.
class UIMonsterFindItem : public IMainUIProperty {
public:
    UIMonsterFindItem() : IMainUIProperty({SceneType::BigMap}, QuestJumperPlayerEvent::UIMain_WorldFind) {}

    bool VisibleCondition() const override {
        return Systems().WorldMap() && !User().IsInRoom() &&
               Systems().WorldMap()->NavigateController().IsLookAtCurrentBattleField();
    }

private:
    static WorldMapSearchMonsterController& Monsters() { return Systems().WorldMap()->SearchMonsterController(); }

    void OnBind(Binder& node) override {
        node("MonsterFindButton", mFind, &UIMonsterFindItem::OnFind);
        node("guideMonsterFindBtn", mGuideFind, &UIMonsterFindItem::OnFind);
        // The closed box is a search button too: a tap on it leads to the monsters he still has to
        // hunt.
        node("MonsterRewardCloseButton", mClosedBox, &UIMonsterFindItem::OnFind);
        node("MonsterRewardCloseButton/MonsterCountImage/MonsterCountText", mCount);
        node("MonsterRewardOpenButton", mOpenBox, [] { FindMonsterRewardView::Open(); });
    }

    void OnInitGuideObjIdentify() override {
        using enum Idientify_Index_Enum;
        mGuide.AddIdentify(mGuideFind,
                           {Uimonsterfinditem_8000200, Uimonsterfinditem_7230300, Uimonsterfinditem_26000100});
    }

    void OnInitializeComponent() override {
        // Stands before the test for the world map, so the guide's button is switched even without
        // that system.
        if (Ptr<GuideSystem> guide = Systems().Guide())
            guide->GuideExecutive.CurrentSectionObservable.Subscribe({this, &UIMonsterFindItem::OnGuideSectionChanged})
                .AddTo(Disposables());
        if (!Systems().WorldMap()) return;
        const auto show = [this] { ShowSearchOrBox(); };
        Monsters().CurrentAttackMonsterNumber.Subscribe({this, show}).AddTo(Disposables());
        Monsters().MonsterRewardStatus.Subscribe({this, show}).AddTo(Disposables());
    }

    void OnGuideSectionChanged(Section_Index_Enum section) {
        using enum Section_Index_Enum;
        // Any other section switches the guide's button off again.
        mGuideFind->SetActive(section == Section_Worldmap_Resource_Gather || section == Section_Worldmap_Monster_1 ||
                              section == Section_Worldmap_Monster_2 || section == Section_Worldmap_Weather);
    }

    void ShowSearchOrBox() {
        const int32_t count = Monsters().CurrentAttackMonsterNumber.Value(), needed = Monsters().MaxAttackMonsterNumber;
        const bool isTaken = Monsters().MonsterRewardStatus.Value();
        // Exactly one of the three nodes is on. If 10 are needed, 9 show the closed box with
        // "9/10", and 10 show the open one. Once the box is taken, the plain search button shows,
        // whatever the count.
        mFind->SetActive(isTaken);
        mClosedBox->SetActive(!isTaken && count < needed);
        mOpenBox->SetActive(!isTaken && count >= needed);
        mCount->SetText(Format("{0}/{1}", count, needed));
    }

    void OnFind() {
        // The search view is given the bar that holds this entry, hence the cast of the container.
        Systems().WorldMap()->ShowSearchView(Cast<UIActionBarBaseView>(Container()));
        QuestJumperController::Report(GuideHandType);
    }

    Ref<Node> mFind, mClosedBox, mOpenBox;
    Ref<Node> mGuideFind;  // lessons point at it, as the box may have taken the other's place
    Ref<StyledText> mCount;
};

}  // namespace

void ShowLocked(Ptr<Node> icon, bool isLocked) {
    // Both changes go together, and Find's result is used at once: an icon passed here needs a
    // child named Lock.
    ImageExtension::SetGrayForUI(icon, isLocked);
    icon->Find("Lock")->SetActive(isLocked);
}

// A fragment must be registered before the creater can make its entry. A new class in this file
// needs a line here as well.
void RegisterMainEntries(UIMainItemCreater& creater) {
    using enum EnumUIMainFragment;
    creater.RegisterItemType<UIKindomsItem>(WorldEnter);
    creater.RegisterItemType<UIHomeEnterItem>(HomeEnter);
    creater.RegisterItemType<UITDEnterItem>(TDEnter);
    creater.RegisterItemType<UIAllianceItem>(Alliance);
    creater.RegisterItemType<UIWatchTowerItem>(WatchTower);
    creater.RegisterItemType<UIBurnItem>(Burning);
    creater.RegisterItemType<UIHelpItem>(Help);
    creater.RegisterItemType<UIMonsterFindItem>(MonsterFind);
}
