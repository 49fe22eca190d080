// The ring of buttons around a selected building.

#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/hud/BuildingMenuEntry.h"
#include "city/queues/QueueSystem.h"
#include "config/types/GuideTarget.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "foundation/basic/Agent.h"
#include "progression/tutorial/QuestJumperController.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneContext.h"
#include "scene/home/HomeLayer.h"
#include "ui/ViewParts.h"
#include "ui/cells/GuideHand.h"
#include "ui/main/HudBuildingItems.h"
#include "ui/main/UIMainTD.h"

namespace {

// One button of the ring. SetItem fills it from an entry and shows either the entry's picture or,
// for a speed-up paid in gold, a price that follows the queue on the building. ShowMenus makes a
// new one for each entry, so SetItem has no earlier subscription to clear.
class HudBuildingMenuItem : public UIItem {
public:
    void SetItem(const Ref<BuildingMenuEntry>& entry) {
        mEntry = entry;
        Root()->SetName(entry->GetEntryName());
        mCaption->SetText(entry->Name);
        ShowIfAny(*mTopText, entry->MenuTopText);
        ShowIfAny(*mBottomText, entry->MenuBottomText);
        // Picture and price exclude each other; both are set here, so neither depends on how the
        // template was saved.
        const bool isPrice = entry->Kind == MenuEntryKind::GoldSpeedUp;
        mEntryIcon->SetActive(!isPrice);
        mGold->SetActive(isPrice);
        if (!isPrice) return mEntryIcon->SetSprite(SpriteCollectionManager::GetSprite(entry->Icon));
        // Without a queue on the building, the price keeps the text it had.
        if (Ptr<QueueInfo> queue = QueueOnBuilding(entry->Target)) FollowPrice(*queue);
    }

private:
    void OnBind(Binder& node) override {
        node("Button", mButton, [this] { Ref(mEntry)->OnClickCallback(); });  // held, as it removes the menu
        node("Image", mEntryIcon);
        node("Gold", mGold);
        node("Gold/GoldNum", mPrice);
        node("TextBack/Text", mCaption);
        node("TopText", mTopText);
        node("TextBack/BottomText", mBottomText);
    }

    void OnInitGuideObjIdentify() override {
        using enum Idientify_Index_Enum;
        mGuide.AddIdentify(mButton, {Hudbuildingmenuitem_4131200, Hudbuildingmenuitem_10120100, Entity_Recruit_7000400,
                                     Entity_Guard_6201120, Hudbuildingmenuitem_5000300, Hudbuildingmenuitem_12000200,
                                     Hudbuildingmenuitem_25140200, Hudbuildingmenuitem_2070, Hudbuildingmenuitem_3070});
    }

    void FollowPrice(QueueInfo& queue) {
        // The price depends on the time left, so it is worked out anew whenever that changes.
        const auto show = [this, &queue] { mPrice->SetText(std::to_string(GoldToFinish(queue, /*isInstant=*/true))); };
        queue.LeftTimeSeconds.Subscribe({this, show}).AddTo(Disposables());
    }

    static void ShowIfAny(StyledText& label, const std::string& text) {
        // An empty label is switched off as a whole, with whatever hangs below its node.
        label.SetActive(!text.empty());
        label.SetText(text);
    }

    // Kept for the click, which comes long after SetItem.
    Ref<BuildingMenuEntry> mEntry;
    Ref<Node> mButton, mGold;
    Ref<Image> mEntryIcon;
    Ref<StyledText> mCaption, mTopText, mBottomText, mPrice;
};

constexpr size_t maxMenuEntries = 8;
constexpr size_t maxPointedEntries = 6;  // the hand only points at the first ones

// The first slot lies in the middle; the others follow in pairs, left and right, half a step further out each.
size_t MenuSlotOf(size_t index, size_t count) {
    // Twice the distance from the middle, counted in steps, so that even counts stay whole
    // numbers: four entries give -3, -1, 1, 3. The casts matter, as unsigned values couldn't go
    // below zero.
    const int halfSteps = 2 * static_cast<int>(index) - static_cast<int>(count - 1);
    // Left places take the odd slots and right ones the even: -3, -1, 1, 3 become 5, 1, 2, 6,
    // while three entries give 3, 0, 4. The outermost for eight entries are 13 and 14, the last of
    // the fifteen slots.
    return halfSteps < 0 ? -2 * halfSteps - 1 : 2 * halfSteps;
}

BtnEntryType EntryTypeOfQuest(EnumQuestType2 quest) {
    using Q = EnumQuestType2;
    using enum BtnEntryType;
    // Built once, at the first call. Each quest stands in one row at most; if it were in two, the
    // upper row would win.
    static const std::pair<BtnEntryType, std::vector<Q>> pointed[] = {
        {Upgrade, {Q::BUILD, Q::UPGRADE, Q::BUILD2}},
        {Science_Research, {Q::STUDY, Q::STUDY_COUNT}},
        {Soldier_Train, {Q::TRAIN}},
        {ResCollect, {Q::COLLECT}},
        {SpeedCard, {Q::SpeedUp}},
        {Trap, {Q::BUILD_TRAP}},
        {HeroAssign, {Q::HERO_GARRISION}},
        {HeroCommand, {Q::HERO_COMMAND}},
        {RTS_Attack, {Q::RTS_LEVEL, Q::RTS_NORMAL_LEVEL}},
        {Heal, {Q::CURE}},
        {Alliance_Trade, {Q::ALLIANCE_TRADE}},
        {Air_Force, {Q::ACTIVE_SOME_PLANE, Q::PLANE_LEVEL_UP, Q::SOME_PLANE_LEVEL_UP, Q::PLANE_EQUIP_ON}},
        {Air_Force_Supply, {Q::BLACK_STORE_EXCHANGE}},
        {TDUpdateStar, {Q::TD_TURRET_UP_STAR}},
        {Troops_Reinforce, {Q::Troops_Reinforce}},
        {Alliance_Help, {Q::Alliance_Help}},
    };
    for (const auto& [type, quests] : pointed)
        if (std::ranges::count(quests, quest)) return type;
    // Quests that no button serves end here, and AddGuideHand then shows no hand.
    return None;
}

// While the next chapter waits for a higher city level, another bar lies above the quest.
bool HasChapterBar() {
    // The main view or its item may not be there yet; then the menu reckons with the lower bars
    // alone.
    const Ptr<UIMainTD> main = UIManager::ActionBarViewMgr().GetActionBarView<UIMainTD>();
    const Ptr<IMainUIProperty> bar = main ? main->GetItemByType(EnumUIMainFragment::QuestUnlockItem) : nullptr;
    // Asks for the whole tree, so a bar within a hidden parent doesn't count.
    return bar && bar->Root()->IsActiveInTree();
}

Rect Between(Vector2 low, Vector2 high) { return {low.x, low.y, high.x - low.x, high.y - low.y}; }

// What a button takes with its text.
Rect AreaOf(const UIItem& button) {
    constexpr float reachAside = 56, reachDown = 78, reachUp = 68;  // from its middle
    // The slot's place, not the button's, as buttons lie in slots. Neither the shift nor the
    // unfolding scale, both set on the part around the slots, changes it, so the area is the same
    // in every phase.
    const Vector2 place = button.Root()->Parent()->AnchoredPosition();
    // A long caption widens the area: 140 wide gives 70 to each side, a short one leaves it at 56.
    // The height is 146 either way.
    const float aside = std::max(reachAside, button.Root()->Find("TextBack")->Size().x / 2);
    return Between(place - Vector2{aside, reachDown}, place + Vector2{aside, reachUp});
}

}  // namespace

void HudBuildingMenu::OnBind(Binder& node) {
    node("BG", mBackground);
    node("BG/Image", mBackImage);
    node("BtnNode", mButtonsPart);
    // Fifteen slots for eight buttons, since odd and even counts stand half a step apart and use
    // different ones.
    mSlots.resize(2 * maxMenuEntries - 1);
    // The nodes are numbered from 01, the list from 0.
    for (size_t i = 0; i < mSlots.size(); ++i) node(Format("BtnNode/BTNNODE{0:D2}", i + 1), mSlots[i]);
}

void HudBuildingMenu::OnInitializeComponent() {
    // Each frame anew, because the camera may move the building under an open menu.
    Timer::EveryFrame({this, &HudBuildingMenu::StayInTheOpen}).AddTo(Disposables());
    // Undoes what StayInTheOpen did to things outside the menu. Empty lists cover nothing, so each
    // bar and level found is shown again; without this they would stay hidden after the menu has
    // closed.
    const auto putBack = [this] {
        TakeAlong({});
        HideBarsIn({});
        HideLevelsIn({});
    };
    Disposable({this, putBack}).AddTo(Disposables());
}

// Keeps the whole menu between the bars and the screen's edges, wherever the building stands: first it moves by itself,
// then the city follows.
void HudBuildingMenu::StayInTheOpen() {
    // ButtonsArea and MoveCity read the first button, so there has to be one.
    if (mButtons.empty()) return;
    const Rect buttons = ButtonsArea();
    const std::optional<Vector2> shift = ShiftIntoTheOpen(buttons);
    if (!shift) return;
    MoveCity(*shift);
    // Set, not added: the shift is reckoned from the unshifted area, so repeating it in the next
    // frame changes nothing while the view rests.
    for (const Ref<Node>& part : {mBackground, mButtonsPart}) part->SetAnchoredPosition(*shift);
    TakeAlong(*shift);
    std::vector<Rect> inWorld, onScreen;
    for (const Ref<UIItem>& button : mButtons) {
        // A level is tested by its middle alone, so the button's area grows by half a level on
        // each side to catch those that only touch it.
        constexpr Vector2 level{22, 22};  // half of one
        // AreaOf knows nothing of the shift, so it is added here.
        const Vector2 low = AreaOf(*button).Min() + *shift, high = AreaOf(*button).Max() + *shift;
        inWorld.push_back(Between(InWorld(low), InWorld(high)));
        onScreen.push_back(Between(PartOfScreen(low - level), PartOfScreen(high + level)));
    }
    HideBarsIn(inWorld);
    HideLevelsIn(onScreen);
}

// Once for each menu, as soon as it has its size and the camera rests. At its border, the city can't follow all the
// way.
void HudBuildingMenu::MoveCity(Vector2 shift) {
    constexpr float cameraSpeed = 2.5f;
    const Ref<BuildingLogic> building = mBuilding.Lock();
    const Ptr<CameraLayer> cameras = building ? building->SceneContext().Layer<CameraLayer>() : nullptr;
    const Ref<CameraEntity> camera = cameras ? cameras->CurrentCamera() : nullptr;
    // The caption has no width until the layout has run; before that, the button areas would be
    // too narrow and the city would move by a wrong amount.
    const bool isLaidOut = mButtons[0]->Root()->Find("TextBack")->Size().x > 0;
    // Leaves the flag untouched, so the next frame tries again until everything is ready.
    if (mHasMovedCity || !isLaidOut || !camera || camera->GetCamera()->LockFlipping()) return;
    // Set even when no shift is needed: a menu that fits at first doesn't pull the city later,
    // when the player drags it.
    mHasMovedCity = true;
    // Takes the ground under the menu's origin and asks the camera to bring it to the shifted
    // point, so the building ends up under its menu again.
    if (const std::optional<Vector3> ground = camera->GetCurrentPostion(PartOfScreen({})); ground && shift != Vector2{})
        camera->FocusCameraGradiently(*ground, PartOfScreen(shift), {}, nullptr, cameraSpeed);
}

// World coordinates, in which HideBarsIn compares the areas with the drawn bars.
Vector2 HudBuildingMenu::InWorld(Vector2 point) const { return Root()->WorldPoint({point.x, point.y, 0}).XY(); }

Vector2 HudBuildingMenu::PartOfScreen(Vector2 point) const {
    return Agent::GetUICamera()->WorldToViewport(Root()->WorldPoint({point.x, point.y, 0})).XY();
}

// What the buttons take with their texts, before the menu is shifted.
Rect HudBuildingMenu::ButtonsArea() const {
    // Starts from a real area; an empty one would pull the origin into the result.
    Rect all = AreaOf(*mButtons[0]);
    for (const Ref<UIItem>& button : mButtons) {
        const Rect area = AreaOf(*button);
        all = Between(LowCorner(all.Min(), area.Min()), HighCorner(all.Max(), area.Max()));
    }
    return all;
}

// None while the menu has no size.
std::optional<Vector2> HudBuildingMenu::ShiftIntoTheOpen(const Rect& buttons) const {
    // In units of the windows' node, as are the screen and both corners below.
    constexpr float edge = 4, upperBars = 148;
    const float lowerBars = HasChapterBar() ? 380 : 300;
    Node& windows = *Agent::windows();
    const auto onScreen = [&](Vector2 point) {
        return windows.LocalPoint(Root()->WorldPoint({point.x, point.y, 0})).XY();
    };
    const Rect screen = windows.LocalRect();
    const Vector2 low = onScreen(buttons.Min()), high = onScreen(buttons.Max());
    // Screen units for one unit of the menu. The width can't be zero, as AreaOf gives at least
    // 112.
    const float scale = (high.x - low.x) / buttons.width;
    if (scale <= 0) return {};
    // Where it can't keep clear of both edges, it keeps clear of the lower and the left one.
    const auto shiftInto = [&](float begin, float end, float first, float last) {
        // With bounds -371 and 371, buttons from 250 to 450 and scale 0.5, the right edge asks for
        // 371 - 450 = -79, the left one for -621. The larger, -79, wins and becomes -158 in the
        // menu's own units. Buttons already inside give 0.
        return std::max(std::min(0.0f, last - end), first - begin) / scale;
    };
    return Vector2{shiftInto(low.x, high.x, screen.x + edge, screen.XMax() - edge),
                   shiftInto(low.y, high.y, screen.y + lowerBars, screen.YMax() - upperBars)};
}

// The building's name, bar and bubble move along, so that they stay above the buttons.
void HudBuildingMenu::TakeAlong(Vector2 shift) {
    const Ref<BuildingLogic> building = mBuilding.Lock();
    if (!building) return;
    using enum HomeBuildingHudType;
    // The shift is in the menu's units, so it is multiplied by the menu's scale: 60 at scale 0.5
    // moves an item by 30. An empty shift puts the items back.
    for (HomeBuildingHudType type : {Head_Name, Body_ProgressBar, Head_Clickable_Bubble})
        if (Ptr<UIItem> item = building->Huds.GetHud(type))
            item->Root()->SetAnchoredPosition(shift * Root()->LocalScale().x);
}

// Hides the bars and bubbles of other buildings that would lie below a button or its text.
void HudBuildingMenu::HideBarsIn(const std::vector<Rect>& buttons) {
    const Ref<BuildingLogic> building = mBuilding.Lock();
    // With the building gone, the home layer isn't looked up and the bars stay as they are.
    const Ptr<HomeLayer> home = building ? Systems().Building()->LogicCtrl().Home() : nullptr;
    if (!home) return;
    const auto hideBehind = [&](Ptr<UIItem> item, const char* drawn) {
        if (!item) return;
        // Measures the drawn part, since the item's root needn't have the size of what is seen.
        const Rect place = UIControlUtilitys::WorldRect(item->Root()->Find(drawn));
        const bool isBehind = std::ranges::any_of(buttons, [&](const Rect& area) { return area.Overlaps(place); });
        const Ptr<AlphaGroup> group = item->Root()->GetOrAdd<AlphaGroup>();
        // Faded rather than switched off, so the item's own active state is left alone and it can
        // still be measured in the next frame.
        group->SetAlpha(isBehind ? 0 : 1);
        // An invisible bubble would otherwise still take the taps meant for the button above it.
        group->SetTakesHits(!isBehind);
    };
    home->EntityMgr().Foreach([&](BuildingLogic& each) {
        // The selected building's own items are moved by TakeAlong instead.
        if (&each == building.Raw()) return;
        hideBehind(each.Huds.GetHud(HomeBuildingHudType::Body_ProgressBar), "BG");
        hideBehind(each.Huds.GetBubble(), "Node/Anm/BubbleButton");
    });
}

// Hides the levels of other buildings that would lie below a button or its text.
void HudBuildingMenu::HideLevelsIn(const std::vector<Rect>& buttons) {
    const Ref<BuildingLogic> building = mBuilding.Lock();
    const Ptr<HomeLayer> home = building ? Systems().Building()->LogicCtrl().Home() : nullptr;
    const Ptr<CameraLayer> cameras = home ? building->SceneContext().Layer<CameraLayer>() : nullptr;
    const Ref<CameraEntity> camera = cameras ? cameras->CurrentCamera() : nullptr;
    if (!camera) return;
    home->EntityMgr().Foreach([&](BuildingLogic& each) {
        const Ptr<Node> board = each.LevelBoard();
        // Buildings without a level board are passed over, as is the selected one.
        if (!board || &each == building.Raw()) return;
        const Vector2 place = camera->GetCamera()->WorldToScreenPoint(board->Position());
        const bool isBehind = std::ranges::any_of(buttons, [&](const Rect& area) { return area.Contains(place); });
        // Written in both directions each time, so a level comes back as soon as no button covers
        // it.
        board->SetLocalScale(isBehind ? Vector3{} : Vector3::One);
    });
}

void HudBuildingMenu::ShowMenus(BuildingLogic& logic, const RefList<BuildingMenuEntry>& entries) {
    DestroyAllItem();
    // StayInTheOpen runs each frame and must not measure the destroyed buttons.
    mButtons.clear();
    mCameraShift.Dispose();
    // The new menu may move the city once more.
    mHasMovedCity = false;
    mCameraShift = logic.DoCameraFocus(CameraFocusType::MenuAdjust, /*tweenAnim=*/true, /*needReverse=*/false);
    mBuilding = Ref(&logic);
    // Kept in full, but in the same order as the buttons, so one index serves both lists;
    // TryAddGuideHand relies on this.
    mEntries = entries;
    const size_t count = std::min(entries.size(), maxMenuEntries);
    for (size_t i = 0; i < count; ++i) {
        auto item = AddSubitemToNode<HudBuildingMenuItem>(mSlots[MenuSlotOf(i, count)]);
        item->SetItem(entries[i]);
        mButtons.push_back(item);
    }
    // Three buttons get a shade 400 wide.
    mBackImage->SetWidth(100.0f * static_cast<float>(count + 1));  // the shade reaches beyond the buttons
    for (const Ref<Node>& part : {mBackground, mButtonsPart}) part->SetLocalScale({0, 0, 1});
    Root()->Get<ClipPlayer>()->Play();  // which unfolds them
}

// Needs the buttons, so it has an effect only after ShowMenus.
void HudBuildingMenu::AddGuideHand() {
    Ptr<QuestJumperController> jumps = QuestJumperController::Current();
    if (!jumps || !jumps->RunningJumper) return;
    const BtnEntryType type = EntryTypeOfQuest(jumps->RunningJumper->JumpData.QuestType2);
    if (type == BtnEntryType::None) return;
    // A building that is already being upgraded has an entry to speed that up instead.
    if (!TryAddGuideHand(type) && type == BtnEntryType::Upgrade) TryAddGuideHand(BtnEntryType::SpeedCard);
}

bool HudBuildingMenu::TryAddGuideHand(BtnEntryType type) {
    // Bounded by the buttons, not the entries, as there may be more entries than the eight shown.
    for (size_t i = 0; i < std::min(mButtons.size(), maxPointedEntries); ++i) {
        if (mEntries[i]->EntryType != type) continue;
        QuestJumperController::Current()->EventObservable.OnNext(
            QuestJumperPlayerEvent::MenuHideEvent);  // removes older hands
        const Ref<GuideHand> hand = mButtons[i]->AddSubitemToNode<GuideHand>();
        hand->ShowWithJumperEvent(QuestJumperPlayerEvent::HomeBuilding_Menu);
        hand->SetDirection(180, /*flip=*/false);  // from above: below the picture stands its name
        // Moves the whole slot to the end, so the hand is drawn above the neighbouring buttons.
        mButtons[i]->Root()->Parent()->SetAsLastSibling();
        return true;
    }
    // Tells AddGuideHand that it may try another type.
    return false;
}
