/*
 * Builds the page of a single plane: its stage, its points, two tabs of panels and the buttons
 * below. AirplaneInfoBaseView lays out the page and wires the taps, while the classes derived from
 * it decide what a tap does for his own plane, another player's or one on trial. SetData goes
 * through ShowPlane first, because the panels, buttons and handlers all read mPlane. The panels of
 * a tab are made when it is first shown, and after that only switched on and off.
 */
#include "airforce/views/AirplaneInfoViews.h"

#include "airforce/core/views/AirplaneChangePilotView.h"
#include "airforce/equipviews/EquipPanels.h"
#include "airforce/views/AirforceTechView.h"
#include "airforce/views/AirplaneCoreView.h"
#include "airforce/views/PilotViews.h"
#include "airforce/views/PlaneViewParts.h"
#include "app/specs/GameHelpSpec.h"
#include "city/buildings/BuildingDataProvider.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "progression/purchases/PackOffers.h"
#include "progression/tutorial/core/ChapterStep.h"

namespace {

// One row per kind of points: Value and Step are pointers to members, so the same code can read
// any of them from the plane and from the config line. AirplaneDetailsPanel relies on the order of
// the rows, as mValues has the same one.
constexpr struct PlanePoint {
    int32_t PlaneAttributeInfo::* Value;
    int32_t UpgradeConfigLine::* Step;
    const char *Node, *Title, *Description;
} planePoints[] = {
    {&PlaneAttributeInfo::Defense, &UpgradeConfigLine::Def, "NodeHealth", "airplane_def_title", "airplane_def_des"},
    {&PlaneAttributeInfo::Attack, &UpgradeConfigLine::Atk, "NodeDamage", "airplane_atk_title", "airplane_atk_des"},
    {&PlaneAttributeInfo::Speed, &UpgradeConfigLine::Speed, "NodeSpeed", "airplane_spd_title", "airplane_spd_des"},
};

bool HasLevelForPlanes() { return BaseLevel() >= AirforceSystem::LevelForPlanes(); }
void RefuseForLevel() { PlaneViews::Refuse("castle_level_unlock_text", AirforceSystem::LevelForPlanes()); }

}  // namespace

// Level, stars and the three kinds of points. A tap on points explains them.
class AirplaneDetailsPanel : public UIItem {
public:
    void SetData(const Ref<AirplaneInfo>& plane) {
        Root()->SetActive(true);
        mRank->SetData(plane);
        const auto show = [this](const PlaneAttributeInfo& points) {
            // Keeps a copy, so that a later tap explains the same numbers that the labels show.
            mPoints = points;
            for (size_t i = 0; i < mValues.size(); ++i)
                mValues[i]->SetText(Format("{0:N0}", points.*planePoints[i].Value));
        };
        plane->PlaneAttrInfo.Subscribe({this, show}).AddTo(Disposables());
    }

private:
    void OnBind(Binder& node) override {
        node("NodeLevelAndStar", mRank);
        for (const PlanePoint& point : planePoints) {
            node(Format("Points/{0}/Texts/Value", point.Node), mValues.emplace_back());
            // The reference to the row stays valid after the loop, as planePoints lives as long as
            // the program.
            node(Format("Points/{0}", point.Node), [this, &point] { ExplainPoints(point); });
        }
    }

    // Without a config line nothing is shown. For example, 2500 points give 2500 / 1000, shown as
    // "2.50%", and a step of 10 gives 10 / 100, shown as "0.10%" for every `Per` points.
    void ExplainPoints(const PlanePoint& point) const {
        const auto row = UpgradeConfig::LineAt(0);
        if (!row) return;
        // A thousand points are one percent, as in PlaneEffects.cpp. The row tells the same in steps of `Per` points.
        const auto percent = [](double value) { return Format("{0:F2}%", value); };
        PlaneViews::Explain(Lang::GetString(point.Title),
                            Lang::GetString(point.Description, percent(mPoints.*point.Value / 1000.0), row->Per,
                                            percent((*row).*point.Step / 100.0)));
    }

    Ref<AirplaneRank> mRank;
    RefList<StyledText> mValues;
    PlaneAttributeInfo mPoints;
};

// ---- the frame ----

bool AirplaneInfoViewV2::IsOnTop() { return Cast<AirplaneInfoViewV2>(UIManager::GetTopActionBarView()) != nullptr; }

void AirplaneInfoViewV2::OnBind(Binder& node) { node("NodeTop", mStage)("NodeCenter/Viewport/Content", mContent); }
void AirplaneInfoViewV2::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX); }
void AirplaneInfoViewV2::OnCLickedHelpItem() {
    constexpr int32_t helpOnPlanes = 45232;
    GameHelpSpec::ShowSingleFAQByHelpLinkId(helpOnPlanes);
}

void AirplaneInfoViewV2::ShowPlane(const Ref<AirplaneInfo>& plane) {
    mPlane = plane;
    ActionProvider->SetTitle(plane->Name());
    mStage->SetData(plane);
}

// Defined here, where AirplaneDetailsPanel is a complete type.
AirplaneInfoBaseView::AirplaneInfoBaseView() = default;

void AirplaneInfoBaseView::OnBind(Binder& node) {
    AirplaneInfoViewV2::OnBind(node);
    node("NodeDetails", mDetails)("NodeTab", mTabs)("NodeBottom", mBottom);
    node("NodeTop/NodeModel",
         [this] { PlaneViews::Air().UIController.OpenAirplaneAttributesView(mPlane, EnumShowAttrType::All); });
    // The base class only wires these three buttons; the tap runs the handler of the derived
    // class.
    node("NodeBottom/BtnAirforceTech", [this] { OnClickBtnTech(); });
    node("NodeBottom/BtnAirForceChip", [this] { OnClickBtnTetris(); });
    node("NodeBottom/BtnAirplaneReform", mReformButton, [this] { OnClickBtnUpgrade(); });
}

void AirplaneInfoBaseView::SetData(const Ref<AirplaneInfo>& plane) {
    // Must come first: the steps below, and the panels that ShowTab makes, use mPlane.
    ShowPlane(plane);
    mDetails->SetData(plane);
    mTabs->SetActive(true);
    // The titles must be in the order of E_TabType, as ShowTab takes the number of the tab for
    // that type.
    mTabs->InitTabs({Lang::GetString(164915), Lang::GetString(164914)}, enHeXin);  // "Crew and gear", "Skills"
    mTabs->onTabChanged.AddListener({this, &AirplaneInfoBaseView::ShowTab});
    ShowTab(enHeXin);
    ShowButtons();

    const ChapterStep step("AirplaneInfoViewV2");
    // The lambda holds its own copy of the step, since it may run after this method has returned.
    // It looks for the area only when it is called.
    if (!step.Area.empty()) ChapterStep::PointAt(*this, [=, this] { return Root()->Find(step.Area); });
    // Published last, when the panels of the first tab exist.
    step.Publish("AirplaneInfoViewV2Open");
}

// Visits both tabs, so that showing one also hides the other. A tab that was never opened has an
// empty list and costs nothing.
void AirplaneInfoBaseView::ShowTab(int32_t tab) {
    for (const E_TabType each : {enHeXin, enZhiNeng}) {
        if (each == tab && mPanels[each].empty()) mPanels[each] = MakePanels(each);
        for (const Ref<UIItem>& panel : mPanels[each]) panel->SetActive(each == tab);
    }
}

// Must return at least one panel, because ShowTab takes an empty list to mean that the tab hasn't
// been made yet. All the panels go into the same content node, so ShowTab has to hide those of the
// other tab.
RefList<UIItem> AirplaneInfoBaseView::MakePanels(E_TabType tab) {
    if (tab == enHeXin) {
        const auto pilots = AddSubitemToNode<AirplanePilotPanel>(mContent);
        pilots->SetData(mPlane, {this, &AirplaneInfoBaseView::OnClickPilotSlot});
        const auto pieces = AddSubitemToNode<AirplaneEquipPanel>(mContent);
        pieces->SetData(mPlane->GetEquipSlotInfoList(),
                        {this, [this](const Ref<AirplaneEquipSlotInfo>& slot) { OnClickEquipSlot(*slot); }});
        return {pilots, pieces};
    }
    const auto skills = AddSubitemToNode<AirplaneSkillPanel>(mContent);
    skills->SetData(*mPlane, {this, &AirplaneInfoBaseView::OnClickSkill});
    const auto board = AddSubitemToNode<AirplanePluginsPanel>(mContent);
    board->SetData(mPlane, {this, [this] { OnClickPluginsPanel(); }});
    return {skills, board};
}

// ---- his own ----

void MyAirplaneInfoView::Open(const Ref<AirplaneInfo>& plane) {
    UIManager::CreateActionBarView<MyAirplaneInfoView>()->SetData(plane);
}

void MyAirplaneInfoView::OnBind(Binder& node) {
    AirplaneInfoBaseView::OnBind(node);
    node("NodeTop/CoreNode", mCorePart, &MyAirplaneInfoView::OnClickAirplaneCore);
    node("NodeTop/CoreNode/CoreIconSpr", mCoreIcon)("NodeTop/CoreNode/CoreIconGuangSpr", mCoreGlow);
    node("NodeTop/CoreNode/CoreLockSpr", mCoreLock)("NodeBottom/BtnAirforceTech/RedPoint", mTechRedDot);
}

void MyAirplaneInfoView::ShowButtons() {
    mBottom->SetActive(true);
    // With PayPressureSwitch, the button is hidden until his city has the level for upgrades.
    mReformButton->SetActive(HasLevelForPlanes() || !Tuning().Switch.ClientSwitches.PayPressureSwitch);
    const AfScienceDataProvider& research = PlaneViews::AirResearch();
    // The red dot is worked out again when either of these values changes, so it can come and go
    // while the page is open.
    research.AirforceChance.Subscribe({this, &MyAirplaneInfoView::ShowTechPoint}).AddTo(Disposables());
    research.AirforceTrainTime.Subscribe({this, &MyAirplaneInfoView::ShowTechPoint}).AddTo(Disposables());
    // A new level or star may unlock the cores, so either one redraws their part.
    mPlane->SyncInfo.Level.Subscribe({this, &MyAirplaneInfoView::ShowAirplaneCore}).AddTo(Disposables());
    mPlane->SyncInfo.Star.Subscribe({this, &MyAirplaneInfoView::ShowAirplaneCore}).AddTo(Disposables());
}

void MyAirplaneInfoView::ShowTechPoint() { mTechRedDot->SetActive(AirforceTechView::CanTrain()); }

// The switch hides the whole part. If it is shown, either the lock or the glow is visible, never
// both, and the icon is grey as long as the lock is there.
void MyAirplaneInfoView::ShowAirplaneCore() {
    const bool canUnlock = mPlane->IsCanUnlockCore();
    mCorePart->SetActive(Tuning().Switch.ItemSwitch.AirPlaneExplandSwitch);
    mCoreLock->SetActive(!canUnlock);
    mCoreGlow->SetActive(canUnlock);
    ImageExtension::SetGrayForUI(mCoreIcon, !canUnlock);
}

void MyAirplaneInfoView::OnClickAirplaneCore() {
    if (!mPlane->IsCanUnlockCore()) return PlaneViews::Tell("airplane_core_unlock_tips");
    // The key contains the plane's id, so the message about the unlocked cores comes once for each
    // plane, at the first tap after the unlock.
    const std::string greeted = Format("airplane_core_first_{0}", mPlane->Config.ID);
    if (!UserDefaultSecured::GetBoolForKeyWithUserId(greeted)) {
        UserDefaultSecured::SetBoolForKeyWithUserId(greeted, true);
        // Written out at once, so that the message doesn't come again if the app ends soon after.
        UserDefaultSecured::Flush();
        PlaneViews::Tell("airplane_core_unlock_success");
    }
    AirplaneCoreView::Open(mPlane);
}

void MyAirplaneInfoView::OnClickBtnTech() { AirforceTechView::Open(mPlane->Config.ID); }
void MyAirplaneInfoView::OnClickBtnTetris() { AirplaneTetrisView::Open(mPlane); }

void MyAirplaneInfoView::OnClickBtnUpgrade() {
    // Needed although ShowButtons can hide the button: with PayPressureSwitch off, it is visible
    // below the required level too.
    if (!HasLevelForPlanes()) return RefuseForLevel();
    PlaneViews::Air().UIController.ShowAirplaneUpgradeView(mPlane, EnumAirplaneUpgradeTab::UpLeve);
}

// The checks go from the general to the particular, and the first that fails decides the message:
// his level, then the star that opens this seat, then whether he has pilots at all. A slot that
// doesn't take clicks is ignored without a word. Without pilots he is shown a pack, if any are
// offered.
void MyAirplaneInfoView::OnClickPilotSlot(const Ref<AirplanePilotSlotInfo>& slot) {
    if (!slot->ClickEnable) return;
    if (!HasLevelForPlanes()) return RefuseForLevel();
    if (!slot->IsUnlock.Value())
        return PlaneViews::Refuse("airplane_seat_locked", mPlane->GetPilotPosUnlockStar(slot->Pos));
    if (!PlaneViews::Air().PilotCtl.IsNonePilot()) return AirplaneChangePilotView::Open(slot);
    if (PackOffers::AreOffered()) return PackOffers::Show(EnumIAPResType::Pilot);
    PlaneViews::Tell(119561);  // "You can't get that at the moment."
}

// Unlike a pilot's seat, a slot for gear doesn't ask for his level. If it is unlocked, a piece in
// it opens its details, and an empty slot goes to OnEmptyAction.
void MyAirplaneInfoView::OnClickEquipSlot(const AirplaneEquipSlotInfo& slot) {
    if (!slot.ClickEnable) return;
    if (!slot.IsUnlock.Value()) return PlaneViews::Refuse("locked");
    if (slot.Info.Value()) return AirplaneEquipListCell::OnShowEquipInfoView(slot);
    AirplaneEquipListCell::OnEmptyAction(slot);
}

void MyAirplaneInfoView::OnClickSkill(const Ref<AfScienceModel>& science) {
    PlaneViews::Air().UIController.OpenAfScienceInfoView(science);
}

// ---- another player's, and one on trial ----

void OtherAirplaneInfoView::Open(const Ref<AirplaneInfo>& plane) {
    UIManager::CreateActionBarView<OtherAirplaneInfoView>()->SetData(plane);
}

// Only shows details and changes nothing, so neither ClickEnable nor the lock is asked. A pilot
// without a config is treated like an empty seat.
void OtherAirplaneInfoView::OnClickPilotSlot(const Ref<AirplanePilotSlotInfo>& slot) {
    if (const Ref<PilotInfo> pilot = slot->Info.Value(); pilot && pilot->Config)
        return ShowAfPilotInfoSimpleAlert(*pilot->Config);
    PlaneViews::Refuse("airplane_seat_empty");
}

// The number of pieces of the same series is counted on mPlane, the plane being looked at, and
// handed to the details.
void OtherAirplaneInfoView::OnClickEquipSlot(const AirplaneEquipSlotInfo& slot) {
    if (const Ref<AirplaneEquipInfo> piece = slot.Info.Value(); piece && piece->Config)
        return PlaneViews::Air().UIController.OpenAfEquipInfoViewByOther(
            piece, mPlane->GetSerieCountBySerie(piece->Config->Serie));
    PlaneViews::Refuse("airplane_slot_empty");
}

void OtherAirplaneInfoView::OnClickSkill(const Ref<AfScienceModel>& science) {
    PlaneViews::Air().UIController.OpenOtherAirforceScienceInfoView(science);
}

void LimitTimeExperienceAirplaneInfoView::Open(const Ref<AirplaneInfo>& plane) {
    UIManager::CreateActionBarView<LimitTimeExperienceAirplaneInfoView>()->SetData(plane);
}

// Opens the same tree as for his own plane, but with the flag that stops him from changing it.
void LimitTimeExperienceAirplaneInfoView::OnClickBtnTech() {
    AirforceTechView::Open(mPlane->Config.ID, /*isTrial=*/true);
}

// Only explains why; the board itself isn't opened from here.
void LimitTimeExperienceAirplaneInfoView::OnClickBtnTetris() {
    UIManager::CreateConfirmAlert(Lang::GetString("timed_xperience_2"));  // "A trial plane can't be changed."
}
