/*
 * Builds the main screen's bar and keeps its pieces in step with the scene. RegisterMainScreen has
 * to run first, since it fills the creater that CreateItems asks for a piece for each host.
 * Binding turns the table of paths into nodes, and initializing puts the pieces on them. From then
 * on two subscriptions drive the screen: a new scene type goes through EnterScene, which stores it
 * and refreshes everything, while the update state reaches only the map's pieces. Pieces are found
 * again by their fragment, and each lookup may give null.
 */
#include "ui/main/UIMainTD.h"

#include "activities/alliances/bigsmash/BigSmashInfoItem.h"
#include "activities/alliances/toysoldierhq/ToySoldierUiItem.h"
#include "activities/battles/nationalwar/NationWarUiItem.h"
#include "activities/battles/singlepvp/SinglePVPInfoItem.h"
#include "activities/framework/views/MainShowActivityPanel.h"
#include "activities/returning/flowback/FlowbackEnter.h"
#include "activities/tasks/battlefieldpass/UIBattlefieldPassTaskBubble.h"
#include "alliance/war/UIMainAllianceWeaponIconItem.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/VisitBuildingController.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/time/Timer.h"
#include "engine/ui/layout/Layout.h"
#include "engine/world/Camera.h"
#include "foundation/basic/Agent.h"
#include "heroes/core/HeroSystem.h"
#include "login/session/SessionSystem.h"
#include "player/assistant/AssistantView.h"
#include "player/config/UnlockDataProvider.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "scene/core/SceneSystem.h"
#include "scene/home/HomeLayer.h"
#include "scene/layers/UIViewLayer.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/system/TDBuildingDataProvider.h"
#include "towerdefence/system/TDShopCtrl.h"
#include "ui/ViewParts.h"
#include "ui/cells/EffectItems.h"
#include "ui/cells/ResourceBar.h"
#include "ui/main/MainScreenFit.h"
#include "ui/main/entries/BattleReportBubbleNode.h"
#include "ui/main/entries/BuildQueueBtnNew.h"
#include "ui/main/entries/ChatNodeMini.h"
#include "ui/main/entries/MainEntries.h"
#include "ui/main/entries/PowerNode.h"
#include "ui/main/entries/TimeRewardEnter.h"
#include "worldmap/arena/AllianceArenaInfoItem.h"
#include "worldmap/battleleague/BattleLeagueInfoItem.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/march_views/MarchQueueList.h"
#include "worldmap/tools/WorldMapMoveCityController.h"
#include "worldmap/tools/WorldmapNavigator.h"

namespace {

using Fragment = EnumUIMainFragment;

// OnBind looks up each path and CreateItems walks the hosts that result. So a fragment missing
// here gets no piece, even if a class is registered for it. The fragments of sceneButtons have to
// be listed, because OnBind goes through their hosts to find the marks.
constexpr std::pair<Fragment, const char*> mainScreenHosts[] = {
    {Fragment::Power, "TopCenter/PowerAttachNode"},
    {Fragment::WorldEnter, "MainControlNode/BelowMenu/WorldBtn"},
    {Fragment::HomeEnter, "MainControlNode/BelowMenu/HomeBtn"},
    {Fragment::TDEnter, "MainControlNode/BelowMenu/TowerBtn"},
    {Fragment::More, "MainControlNode/BelowMenu/More"},
    {Fragment::Task, "Footer/Quests/TaskEnter"},
    {Fragment::Alliance, "MainControlNode/BelowMenu/AllianceBtn"},
    {Fragment::ChatMini, "Footer/ChatMiniNodeAnchor"},
    {Fragment::WorldNavigator, "Footer/WorldMapNavigatorAttachNode"},
    {Fragment::Assistant, "LeftTop/FuncIconList/Assistant"},
    {Fragment::BuildQueue, "LeftTop/FuncIconList/BuildQueue"},
    {Fragment::MarchQueue, "LeftTop/FuncIconList/MarchQueue"},
    {Fragment::ResPedLarEnter, "Footer/LeftAndRightAnchor/RightDown/ResPedLarEnter"},
    {Fragment::ThroneTreasure, "Footer/LeftAndRightAnchor/RightDown/ThroneTreasure"},
    {Fragment::QuestChapter, "Footer/Quests/ChapterTaskNode"},
    {Fragment::QuestUnlockItem, "Footer/Quests/ChapterUnlockNode"},
    {Fragment::TimeRwd, "Footer/LeftAndRightAnchor/RightDown/TimeRwd"},
    {Fragment::AllianceWeaponPlace, "Footer/LeftAndRightAnchor/RightDown/AllianceWeaponPlace"},
    {Fragment::WatchTower, "Footer/LeftAndRightAnchor/RightDown/WatchTowerButton"},
    {Fragment::Burning, "Footer/LeftAndRightAnchor/RightDown/BurningButton"},
    {Fragment::NationWar, "Footer/NationWar"},
    {Fragment::Help, "Footer/LeftAndRightAnchor/RightDown/HelpButton"},
    {Fragment::MonsterFind, "Footer/LeftAndRightAnchor/RightDown/MonsterFindRect"},
    {Fragment::Reflux, "Footer/LeftAndRightAnchor/LeftDown/Reflux"},
    {Fragment::WorldHomeIndicator, "WorldMapHomeIndicatorContainer"},
    // Shown over the map of a battlefield, which has panels of its own at its edges, or one above the queues.
    {Fragment::ToySoldierHq, "Battlefield"},
    {Fragment::BigSmash, "LeftTop/FuncIconList/BigSmash"},
    {Fragment::SinglePVP, "LeftTop/FuncIconList/SinglePVP"},
    {Fragment::BattleLeague, "LeftTop/FuncIconList/BattleLeague"},
    {Fragment::PVPattlefiled, "LeftTop/FuncIconList/AllianceArena"},
};

// The button of the scene that was really entered is lit, as a press may be refused.
struct SceneButton {
    Fragment Button;
    SceneType Target;
};
// The order counts: mSelectedMarks is filled in this order and read by the same index. Index 1,
// for example, is both the mark on the home button and SceneType::Home.
constexpr SceneButton sceneButtons[] = {{Fragment::WorldEnter, SceneType::BigMap},
                                        {Fragment::HomeEnter, SceneType::Home},
                                        {Fragment::TDEnter, SceneType::TDBattle}};

// The result is dereferenced unchecked, so call this only while the layer exists.
UIViewLayer& SceneUI() { return *LayerFinderProperty<UIViewLayer>::TryFindLayer(); }

constexpr Vector2 reportBubblePlace{-31, 40};  // from the middle of the More button

// Bits of EnumNavigatorSegment.
int32_t NavigatorSegments(WorldMapSystem& world, bool looksHome) {
    // The coordinates are in every result. At most one more bit joins them, as the two conditions
    // below need opposite values of looksHome. Away from home with no move going on, the result is
    // Coords | GoBackToSelfServer; at home in a cross fight it is Coords | CrossServerCountDown.
    int32_t segments = EnumNavigatorSegment::Coords;
    const bool isMoving = world.MoveCityController().IsMoving();  // then there is a button to cancel that
    if (!looksHome && !isMoving) segments |= EnumNavigatorSegment::GoBackToSelfServer;
    if (looksHome && User().CrossServerState == UserSession::EnumCrossServerState::CrossFight)
        segments |= EnumNavigatorSegment::CrossServerCountDown;
    return segments;
}

// The icons of events, in two columns.
class RightTopPanel : public UIItem {
    void OnBind(Binder& node) override {
        node("Permanent", mPermanent);
        node("Hot", mHot);
    }

    void OnInitializeComponent() override {
        const auto permanent = AddSubitemToNode<MainShowActivityPanel>(mPermanent);
        mOffers = AddSubitemToNode<MainShowHotActivityPanel>(mHot);
        // Kept as one closure because two sources rerun it, the base level and the scene type. The
        // permanent panel is captured by value, as it is no member.
        const auto showOffers = [this, permanent] {
            const auto& unlocked = Unlocks();
            // The session is tested first, so that User() is asked only when there is one. Without
            // a session the room counts as not taken.
            const bool isTheirRoomTaken = Systems().Session() && User().IsToySoldierHq();  // the war has its own panels
            mHot->SetActive(unlocked.IsCustomUnlockLevelUnlocked(EnumCustomUnlockType::ActShowLv) && !isTheirRoomTaken);
            permanent->KeepFolded(isTheirRoomTaken);  // only the way to the events stays
        };
        City().BaseLevel.Subscribe({this, showOffers}).AddTo(Disposables());
        SceneUI().DataManager.SceneType.Subscribe({this, showOffers}).AddTo(Disposables());
        // The height can change without either property above changing, so the fit is checked on
        // each frame.
        Timer::EveryFrame({this, &RightTopPanel::KeepLegible}).AddTo(Disposables());
    }

    // Where both don't fit, they are scaled down, but no further than this. Below a page with a bar there is less room.
    void KeepLegible() {
        constexpr float leastScale = 0.8f;
        // The height that content may have before scaling. With a root 800 high, 800 / 0.8 = 1000
        // fits; offers that need 1100 unfolded are folded.
        const float room = Root()->Size().y / leastScale;
        // Without a height there is nothing to fit into yet, and folding now would be wrong as
        // soon as the root gets its size.
        if (room <= 0) return;
        // Measuring rebuilds the layout, so it is done only when one of these two values differs
        // from the last frame's.
        const std::pair shown{mOffers->CountRunning(), Layout::MinSize(Root(), 1)};
        if (std::exchange(mShown, shown) != shown) mUnfoldedHeight = MeasureUnfolded();
        // Compares the unfolded height, not the present one. The folded panel would fit, be
        // unfolded, no longer fit and be folded again, and so flicker from frame to frame.
        mOffers->FoldForRoom(mUnfoldedHeight > room);
    }

    // Leaves the offers unfolded, so the caller has to decide on folding right afterwards, as
    // KeepLegible does in the same frame.
    float MeasureUnfolded() {
        mOffers->FoldForRoom(false);
        // The size read next would otherwise still be that of the layout before unfolding.
        Layout::Rebuild(Root());
        return Layout::MinSize(Root(), 1);
    }

    Ref<Node> mPermanent, mHot;
    Ref<MainShowHotActivityPanel> mOffers;
    std::pair<size_t, float> mShown;  // how many offers run, and how high all is: may have changed the next
    float mUnfoldedHeight = 0;
};

}  // namespace

void RegisterMainScreen(UIViewLayer& layer) {
    layer.RegisterMainUIActionBar<UIMainTD>(MainUIActionBarType::UIMainTD);
    layer.RegisterMainUIActionBar<VisitBuildingUIMain>(MainUIActionBarType::VisitBuildingUIMain);
    UIMainItemCreater& creater = layer.Creater;
    // The fragment ties a class to its host in mainScreenHosts. Code that asks for a piece by
    // class, such as GetItemByType<BuildQueueBtnNew>(Fragment::BuildQueue), relies on the class
    // named here, so change both together.
    creater.RegisterItemType<PowerNode>(Fragment::Power);
    creater.RegisterItemType<ChatNodeMini>(Fragment::ChatMini);
    creater.RegisterItemType<AssistantEnter>(Fragment::Assistant);
    creater.RegisterItemType<BuildQueueBtnNew>(Fragment::BuildQueue);
    creater.RegisterItemType<MarchQueueList>(Fragment::MarchQueue);
    creater.RegisterItemType<WorldmapNavigator>(Fragment::WorldNavigator);
    creater.RegisterItemType<WorldmapHomeIndicator>(Fragment::WorldHomeIndicator);
    creater.RegisterItemType<OnlineRewardEnter>(Fragment::TimeRwd);
    creater.RegisterItemType<ThroneTreasureEnter>(Fragment::ThroneTreasure);
    creater.RegisterItemType<ResPedLarEnter>(Fragment::ResPedLarEnter);
    creater.RegisterItemType<FlowbackEnter>(Fragment::Reflux);
    creater.RegisterItemType<UIMainAllianceWeaponIconItem>(Fragment::AllianceWeaponPlace);
    creater.RegisterItemType<NationWarUiItem>(Fragment::NationWar);
    creater.RegisterItemType<ToySoldierUiItem>(Fragment::ToySoldierHq);
    creater.RegisterItemType<SinglePVPInfoItem>(Fragment::SinglePVP);
    creater.RegisterItemType<BigSmashInfoItem>(Fragment::BigSmash);
    creater.RegisterItemType<BattleLeagueInfoItem>(Fragment::BattleLeague);
    creater.RegisterItemType<AllianceArenaInfoItem>(Fragment::PVPattlefiled);
    RegisterMainEntries(creater);
    RegisterMoreEntries(creater);
    RegisterQuestEntries(creater);
}

void CityActionBar::OnNothingClickEffect() {
    // Made at the first tap and used again for later ones.
    if (!mNothingClickEffect) mNothingClickEffect = AddSubitemToNode<E_UI_dianji>();
    Ptr<Camera> camera = Agent::GetUICamera();
    if (!camera) return;
    // The tap is measured from the bar's root, so the root's place is needed in pixels too. On a
    // screen 320 pixels wide the factor below is 640 / 320 = 2, and a tap 50 pixels right of the
    // root puts the effect at x = 100.
    const Vector3 middle = camera->WorldToScreen(Root()->Position());
    // From pixels to the canvas, which is 640 wide.
    mNothingClickEffect->SetPosition((Input::PointerPosition() - Vector2{middle.x, middle.y}) *
                                     (640 / Screen::Size().x));
    mNothingClickEffect->Root()->Get<ClipPlayer>()->Play();
}

// ---- building it ----

void UIMainTD::OnCreateProvider() {
    CityActionBar::OnCreateProvider();
    ActionProvider->SetType(EProviderType::Main, *this);
}

void UIMainTD::OnBind(Binder& node) {
    // Indexing adds the missing entries, so this loop is what fills mHosts. It has to come first:
    // the marks and mFit below both work on the finished map.
    for (const auto& [fragment, path] : mainScreenHosts) node(path, mHosts[fragment]);
    // One mark per scene button, in the table's order, which LightSceneButton depends on.
    for (const SceneButton& each : sceneButtons) mSelectedMarks.push_back(mHosts[each.Button]->Find("TDMenuBG"));
    mFit = Make<MainScreenFit>();
    mFit->OnBind(node, mHosts);
    node("MainControlNode/BelowMenu/HomeBtn/mHomeRedPoint", mHomeRedDot);
    node("LeftTop/FuncIconList/PassBubble", mPassBubble);
    node("RightTop", mRightTop);
    node("movePropertyStart", mMovePropertyStart);
    node("movePropertyEnd", mMovePropertyEnd);
}

void UIMainTD::OnInitializeComponent() {
    // First, because the steps below use the pieces: mFit begins with the chat, and the handlers
    // of the scene go through mItems.
    CreateItems();
    AddSubitemToNode<RightTopPanel>(mRightTop);
    AddSubitemToNode<BattlefieldPass::UIBattlefieldPassTaskBubble>(mPassBubble)->Hide();  // until there is news
    // It sits on the host of the More button. While that host is inactive, the bubble's own check
    // of IsActiveInTree keeps its news waiting.
    AddSubitemToNode<BattleReportBubbleNode>(mHosts[Fragment::More])->SetPosition(reportBubblePlace);
    // CreateItems may have added a piece to the same button. As the last sibling the dot is drawn
    // over it, so this can't move before that call.
    mHomeRedDot->SetAsLastSibling();
    mFit->Begin(GetItemByType(Fragment::ChatMini));
    Timer::EveryFrame({mFit, &MainScreenFit::OnFrame}).AddTo(Disposables());
    if (Ptr<GameUI_ResBarItem> stock = UIManager::ActionBarViewMgr().GetCurGameUI_ResBarItem()) stock->Refresh();

    // The subscriptions come last, so that a handler finds the pieces, the marks and mFit ready
    // whenever it is first called.
    UIViewDataManager& data = SceneUI().DataManager;
    data.SceneType.Subscribe({this, &UIMainTD::EnterScene}).AddTo(Disposables());
    data.UpdateState.Subscribe({this, [this] { UpdateMapPieces(); }}).AddTo(Disposables());
}

void UIMainTD::CreateItems() {
    for (const auto& [fragment, host] : mHosts) {
        // Each host starts hidden, and one that gets no piece below stays so. The others wait for
        // the first refresh.
        host->SetActive(false);
        const Ref<IMainUIProperty> item = Cast<IMainUIProperty>(SceneUI().Creater.Create(fragment));
        if (!item) continue;
        // Set before the piece is added to the node, so that whatever runs on adding can already
        // use its host.
        item->Host = host;
        AddSubItemInstanceToNode(item, host);
        mItems.Set(fragment, item);
    }
}

// ---- following the scene ----

void UIMainTD::EnterScene(SceneType targetSceneType) {
    // Stored before anything else, as all the steps below read the member and not the parameter.
    mSceneType = targetSceneType;
    ActionProvider->SetType(EProviderType::Main, *this);
    // These two scenes do without the whole bar. The pieces aren't refreshed for them and keep the
    // state of the scene before.
    if (mSceneType == SceneType::RTSZone || mSceneType == SceneType::RTSBattle) return Hide();
    // A scene without a button of its own leaves the last one lit. Without this test,
    // LightSceneButton would find no match there and put out all three.
    if (std::ranges::count(sceneButtons, mSceneType, &SceneButton::Target)) LightSceneButton();
    UpdateViewFragments();
}

void UIMainTD::LightSceneButton() {
    // The targets in the table differ, so after the test in EnterScene exactly one mark is lit.
    for (size_t i = 0; i < mSelectedMarks.size(); ++i)
        mSelectedMarks[i]->SetActive(sceneButtons[i].Target == mSceneType);
}

void UIMainTD::UpdateViewFragments() {
    // Runs before the buttons are spread, because it may change which of them are shown.
    for (const Ref<IMainUIProperty>& item : mItems.Values()) item->Refresh(mSceneType);
    mFit->SpreadBottomButtons();
    if (auto queues = GetItemByType<BuildQueueBtnNew>(Fragment::BuildQueue)) queues->UpdateItems();
    if (auto arrow = GetItemByType<WorldmapHomeIndicator>(Fragment::WorldHomeIndicator)) arrow->SetOffScreen();
    // Has to follow the refresh of all pieces: it sets whether the march queue is active by a rule
    // of its own, which a later refresh could undo.
    UpdateMapPieces();
    UpdateHomeClickHandling();
    UpdateHomeRedDot();
    if (Ptr<HeroSystem> heroes = Systems().Hero()) {
        heroes->HeroListManager.CheckHeroOfficeBubbleFlag();
        heroes->HeroListManager.CheckHeroGuardBubbleFlag();
    }
}

// Shows the map's pieces, depending on whose battlefield he looks at.
void UIMainTD::UpdateMapPieces() {
    Ptr<WorldMapSystem> world = Systems().WorldMap();
    // User() below needs a session. Until both exist, the pieces stay as they are.
    if (!world || !Systems().Session()) return;
    const bool looksHome = world->NavigateController().IsLookAtCurrentBattleField();
    if (auto navigator = GetItemByType<WorldmapNavigator>(Fragment::WorldNavigator))
        navigator->SetSegments(NavigatorSegments(*world, looksHome));
    if (auto marches = GetItemByType(Fragment::MarchQueue)) marches->SetActive(looksHome && !User().IsToySoldierHq());
    // This method also runs when only the update state changes, so the piece is given the stored
    // scene to check its condition again.
    if (auto search = GetItemByType(Fragment::MonsterFind)) search->Refresh(mSceneType);
}

void UIMainTD::UpdateHomeClickHandling() {
    SingleTouchInputHandlerProperty& press = *SceneUI().Inputfilter().PressInputProperty;
    // Removed on each call, before the scene is looked at. This runs at every refresh, so it keeps
    // the two handlers from being added twice at home, and from staying on in other scenes.
    press.OnAnyClick.RemoveListener({this, &UIMainTD::FoldQueues});
    press.OnTouchMove.RemoveListener({this, &UIMainTD::FoldQueues});
    if (mSceneType != SceneType::Home) return;
    press.OnAnyClick.AddListener({this, &UIMainTD::FoldQueues});
    press.OnTouchMove.AddListener({this, &UIMainTD::FoldQueues});
    if (Ptr<HomeLayer> home = LayerFinderProperty<HomeLayer>::TryFindLayer())
        home->OnNothingClickAction.AddListener({this, &UIMainTD::OnNothingClickEffect});
}

void UIMainTD::FoldQueues() {
    if (auto queues = GetItemByType<BuildQueueBtnNew>(Fragment::BuildQueue)) queues->ShowNodeQueue();
}

// Away from home, the dot shows that there is something to do at the towers there.
void UIMainTD::UpdateHomeRedDot() {
    Ptr<TDSystem> towers = Systems().TDSys();
    // At home the dot is off whatever the towers say. Elsewhere one of the three reasons is
    // enough, and without a TDSystem there is no dot, as the null test comes before the members
    // are used.
    mHomeRedDot->SetActive(mSceneType != SceneType::Home && towers &&
                           (towers->BuildingDataProvider->CanAnyTowerItemUpgrade() ||
                            towers->BuildingDataProvider->CanTowerCenterUpgrade() ||
                            towers->TDShopCtrl->CanFreeLottery()));
}

void UIMainTD::OnResume() {
    CityActionBar::OnResume();
    if (auto chat = GetItemByType<ChatNodeMini>(Fragment::ChatMini)) chat->UpdateChatContext();
    // OnlineRewardEnter and ThroneTreasureEnter are registered for these two and are both reached
    // through TimeRewardEnter.
    for (Fragment reward : {Fragment::TimeRwd, Fragment::ThroneTreasure})
        if (auto entrance = GetItemByType<TimeRewardEnter>(reward)) entrance->OnResume();
}

// ---- places on it ----

Vector3 UIMainTD::GetPowerSprPosition() const {
    Ptr<PowerNode> power = GetItemByType<PowerNode>(Fragment::Power);
    // Without the piece the answer is the world's origin, which a caller can't tell from a real
    // place.
    return power ? power->PowerSprPosition() : Vector3{};
}

Rect UIMainTD::MovePropertyRect() const {
    // Needs the UI camera to exist; unlike the tap effect, this has no way to do without it.
    const Camera& camera = *Agent::GetUICamera();
    const Vector3 start = camera.WorldToScreen(mMovePropertyStart->Position());
    const Vector3 end = camera.WorldToScreen(mMovePropertyEnd->Position());
    // The nodes mark two opposite corners. A start at (40, 100) and an end at (600, 900) give a
    // place of (40, 100) and a size of 560 by 800. The end has to lie beyond the start on both
    // axes, or the size turns negative.
    return {start.x, start.y, end.x - start.x, end.y - start.y};
}

// ---- a visit ----

void VisitBuildingUIMain::OnCreateProvider() {
    CityActionBar::OnCreateProvider();
    ActionProvider->SetType(EProviderType::NORMAL_BACK, *this)->SetNeedBlockScene(false);
}

bool VisitBuildingUIMain::OnKeyBack() {
    // The controller holds the place and the battlefield of the visit, so going back leads to that
    // place on the map and not to the player's own city.
    const VisitBuildingController& visit = Systems().Building()->GetVisitBuildingController();
    WorldMapJumper(visit.LocationId, visit.BattleFieldId).Goto();
    return true;
}
