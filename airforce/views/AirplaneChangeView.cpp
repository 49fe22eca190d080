/*
 * Runs the alert that compares a plane with a possible replacement. Open stores the view type, the
 * callbacks and the plane on the left, and then lists the candidates that the type allows. A tap
 * on a candidate puts it on the right, and GetPropertyList sets the effects of the two planes side
 * by side, filtered by the same view type. Confirm and demount go to the caller's callback if
 * there is one; otherwise they send a station command themselves.
 */
#include "airforce/views/AirplaneChangeView.h"

#include "activities/battles/worldarena/WorldArenaFormation.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "airforce/views/AirplaneShopView.h"
#include "airforce/views/PlaneViewParts.h"
#include "config/general/PresentationTables.h"
#include "effects/GameEffectSpec.h"

namespace {

// Adds nothing to UIItem; it is the type by which UpdateCandidates creates the table's subitem.
struct AirplaneChangeCandidateTableView : UIItem {};

}  // namespace

// ---- the card ----

void AirplaneChangeCell::OnBind(Binder& node) {
    node("mSprAirplane", mPicture)("LabelDesc", mDescription)("mClock", mTrialMark);
    node("mSprStatus", mAddMark)("mSprChange", mChangeMark)("mSprSelect", mSelectedMark);
    // The lambda reads mOnClicked at the moment of the tap, so an action that is set or replaced
    // after binding takes effect.
    node("NodeButton", mButton, [this] { mOnClicked(); });
}

// A card can get new data many times, so each mark and the text are set anew before the early
// return. If a card that showed a plane now gets null, its picture, trial mark and description
// disappear, and only the add mark can remain. Past the return, `plane` is never null.
void AirplaneChangeCell::SetData(const Ref<AirplaneInfo>& plane, EnumDescType descType, bool statusEnable,
                                 bool changeEnable) {
    mPicture->SetActive(plane != nullptr);
    mAddMark->SetActive(!plane && statusEnable);
    mChangeMark->SetActive(plane && changeEnable);
    mTrialMark->SetActive(PlaneViews::IsTrial(plane));
    mDescription->SetText("");
    // Callers that want the mark must call SetSelected after SetData, not before it.
    SetSelected(false);
    if (!plane) return;
    mPicture->SetHotImageId("airplane_" + plane->Config.IDStr);
    if (descType == EnumDescType::Name) mDescription->SetText(plane->Name());
    if (descType == EnumDescType::Power && plane->SyncInfo.AirplanePower.Value() > 0)  // trial planes have none
        mDescription->SetText(Lang::GetString(Lang::PowerOf, plane->SyncInfo.AirplanePower.Value()));
}

// Also shows the button, which SetData leaves as it is.
void AirplaneChangeCell::SetClickAction(Callback<> action) {
    mOnClicked = std::move(action);
    mButton->SetActive(true);
}

// ---- the alert ----

void AirplaneChangeView::Open(EnumAirplaneChangeViewType viewType, const Ref<AirplaneInfo>& plane,
                              Callback<Ref<AirplaneInfo>> onConfirm, Callback<> onDemount) {
    const auto body = OpenAlert<AirplaneChangeView>();
    body->mViewType = viewType;
    body->mOnConfirm = std::move(onConfirm);
    body->mOnDemount = std::move(onDemount);
    body->SetLeftContext(plane);
    body->SetRightContext(nullptr);
    // Comes last, since it filters by the view type and leaves out the plane on the left.
    body->UpdateCandidates();
}

void AirplaneChangeView::UpdateTargetViewByContext(AirplaneChangeCell& card, const Ref<AirplaneInfo>& plane) {
    card.SetData(plane, AirplaneChangeCell::EnumDescType::Power);
}

// Each type has its own rule: a march needs an idle plane, a team takes any, a guarded zone asks
// canGuard, and the arena must be open and have the plane free.
bool AirplaneChangeView::IsCandidate(const AirplaneInfo& plane) const {
    using enum EnumAirplaneChangeViewType;
    // The plane must be docked and fit for the zone. For example, a docked plane of type
    // enEconomic is offered for the economic zone but not for the defence zone, while one of type
    // enCommon is offered for both.
    const auto canGuard = [&sync = plane.SyncInfo](EnumAirplaneGuardType zone) {
        return sync.State.Value() == EnumAirplaneState::enDocking &&
               (sync.GuardType == EnumAirplaneGuardType::enCommon || sync.GuardType == zone);
    };
    switch (mViewType) {
        case Troop: return plane.IsIdle();
        case Formation: return true;
        case Guard_Economic: return canGuard(EnumAirplaneGuardType::enEconomic);
        case Guard_Defense: return canGuard(EnumAirplaneGuardType::enDefense);
        case Formation_InWorldArena:
            return IsActivityOpen(EnumActivityEventType::KEventWorldArena) &&
                   WorldArena::IsPlaneFree(plane.Config.PlaneType);
    }
    // All five types return above, so only a value outside the enum gets here.
    return false;
}

// His own planes are compared with the left one by object, the lent ones by id. Lent planes are
// added only for a march, after his own.
void AirplaneChangeView::UpdateCandidates() {
    RefList<AirplaneInfo> candidates;
    for (const Ref<AirplaneInfo>& plane : PlaneViews::Air().AirplaneCtl().GetAirplanes())
        if (plane != mLeftSlotContext && IsCandidate(*plane)) candidates.push_back(plane);
    // Trial planes are compared by id, as each update from the server replaces their objects.
    if (mViewType == EnumAirplaneChangeViewType::Troop)
        for (const auto& lent :
             PlaneViews::Air().AfLimitTimeExperienceCtrl.GetLimitTimeAirplaneList(EnumAirplaneMarchState::enDocking))
            if (!PlaneViews::IsTrial(mLeftSlotContext) || lent->Config.ID != mLeftSlotContext->Config.ID)
                candidates.push_back(lent);

    // "No plane is ready. The plane shop has more."
    ActiveCandidateNoneLabel(candidates.empty(), Lang::GetString("common_airplane_change_tips_1"));
    // Without candidates no table is created and mCandidates stays empty. Only a tap on a row uses
    // it, and then there are no rows.
    if (candidates.empty()) return;
    mCandidates = AddSubitemToNode<AirplaneChangeCandidateTableView>(mCandidatesPlace)->Root()->Get<TableView>();
    ShowRows<AirplaneChangeCell>(mCandidates, candidates,
                                 [this](AirplaneChangeCell& card, const Ref<AirplaneInfo>& plane) {
                                     // Captures a copy of the Ref, because `plane` only refers to
                                     // an argument of this call and the tap comes later.
                                     const auto pick = [=, this] {
                                         // Must come before the refresh, as the rows compare
                                         // themselves with mRightSlotContext to decide which one
                                         // is marked.
                                         SetRightContext(plane);
                                         mCandidates->RefreshDisplay();
                                     };
                                     card.SetData(plane, AirplaneChangeCell::EnumDescType::Name);
                                     card.SetSelected(plane == mRightSlotContext);
                                     card.SetClickAction({this, pick});
                                 });
}

// A guard type counts only the effects that work in its zone. Troop and Formation both use the
// effects that work in a troop.
bool AirplaneChangeView::IsCompared(GameEffect effect) const {
    using enum EnumAirplaneChangeViewType;
    if (mViewType == Guard_Economic) return AfEffectProvider::isEffectWorkInEconomic(effect);
    if (mViewType == Guard_Defense) return AfEffectProvider::isEffectWorkInDefense(effect);
    // In the arena, effects aren't compared.
    return mViewType != Formation_InWorldArena && AfEffectProvider::isEffectWorkInTroop(effect);
}

// Without a plane the result is empty, so an empty side needs no special case in GetPropertyList.
// The filter runs first, so the office's bonus is worked out only if the skill is compared at all.
AfEffects AirplaneChangeView::GetAirplaneEffect(const Ref<AirplaneInfo>& plane) const {
    AfEffects effects = plane ? PlaneEffects::GetAirplaneEffect(*plane) : AfEffects();
    std::erase_if(effects, [this](const auto& entry) { return !IsCompared(entry.first); });
    // An office may strengthen this skill.
    if (const auto restrain = effects.find(GameEffect::ADD_RESTRAIN_PER_TROOP); restrain != effects.end())
        restrain->second =
            Systems().BuffComputation()->GetAttributeValue(AttributeType::OFFICE_ADD_EFFECT_PLANE_6, restrain->second);
    return effects;
}

std::vector<CommonChangeEffectInfoModel> AirplaneChangeView::GetPropertyList() {
    using Row = CommonChangeEffectInfoModel;
    AfEffects left = GetAirplaneEffect(mLeftSlotContext), right = GetAirplaneEffect(mRightSlotContext);
    // Gives the left side every effect of the right one, without touching values that are there
    // already. With {A: 5} on the left and {A: 7, B: 3} on the right, the left becomes {A: 5, B:
    // 0}, and the rows compare 5 with 7 and 0 with 3.
    for (const auto& [effect, value] : right) left.try_emplace(effect, 0);
    std::vector<Row> rows;
    for (const auto& [effect, currentValue] : left) {
        const int32_t id = static_cast<int32_t>(effect);
        const std::string name = GameEffectSpec::ShortEffectName(effect);
        // An effect without a short name gets no row.
        if (name.empty()) continue;
        // For an effect that only the left plane has, right[effect] adds and returns 0, so the row
        // shows the loss. While no new plane is chosen, -1 stands in for the value.
        const float newValue = IsChoiceNewSlot() ? right[effect] : -1;
        rows.push_back({.EffectId = id,
                        .NameStr = name,
                        .Value1 = Row::GetEffectValueStr(id, currentValue),
                        .Value2 = Row::GetEffectValueStr(id, newValue),
                        .CompareResult = Row::GetEffectValueCompareResult(currentValue, newValue)});
    }
    return rows;
}

void AirplaneChangeView::OnConfirmClicked() {
    // Any type but Guard_Economic gives the battle zone here, but the value is used only if there
    // is no callback.
    const EnumAirplaneState zone = mViewType == EnumAirplaneChangeViewType::Guard_Economic
                                       ? EnumAirplaneState::enGuardEconomicZone
                                       : EnumAirplaneState::enGuardBattleZone;
    if (mOnConfirm)
        mOnConfirm(mRightSlotContext);
    else
        PlaneViews::Air().CommandControl.SendAirplaneStationCommand(mRightSlotContext->Config.IDStr, zone);
    CloseAlert();
}

// There is no separate command for removal: the plane on the left is stationed in the docking
// state.
void AirplaneChangeView::OnDemountClicked() {
    if (mOnDemount)
        mOnDemount();
    else
        PlaneViews::Air().CommandControl.SendAirplaneStationCommand(mLeftSlotContext->Config.IDStr,
                                                                    EnumAirplaneState::enDocking);
    CloseAlert();
}

void AirplaneChangeView::OnClickCandidateNoneLabel() {
    CloseAlert();
    // He may have come from the shop: it mustn't open a second time above itself.
    if (UIManager::IsShowingTop<AirplaneShopViewV2>()) UIManager::BackToUIMain();
    PlaneViews::Air().UIController.OpenAirplaneShowView(EnumAirplaneShopTab::AirplaneShop);
}
