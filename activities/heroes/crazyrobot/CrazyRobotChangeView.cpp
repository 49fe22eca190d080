/*
 * Compares the robot in use, in the left slot, with one picked from a table, in the right slot,
 * and reports the decision through callbacks. Open fills the slots first and the table afterwards,
 * because the table leaves out the robot on the left. For the comparison, each robot is reduced to
 * a map from effect id to value, and the two maps are merged into rows. Confirming or taking the
 * robot out closes the window.
 */
#include "activities/heroes/crazyrobot/CrazyRobotChangeView.h"

#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/general/PresentationTables.h"
#include "effects/GameEffectSpec.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroDefines.h"
#include "heroes/core/skills/HeroSkillSpec.h"
#include "ui/ViewParts.h"

namespace CrazyRobot {

using Row = CommonChangeEffectInfoModel;

// ---- a robot's card ----

void CrazyRobotChangeCell::OnBind(Binder& node) {
    // Looks the action up at the moment of the press, so SetClickAction can set or replace it
    // after binding.
    node("", [this] { mOnClick(); });
    node("mSprIcon", mIcon)("mSprSelect", mSelectedMark);
}

void CrazyRobotChangeCell::SetData(const Ref<CrazyRobotModel>& robot) {
    // Without a robot only the icon goes, which leaves the card as an empty place.
    mIcon->SetActive(robot != nullptr);
    if (robot) mIcon->SetSprite(SpriteCollectionManager::GetSprite("crazy_robot_icon_" + robot->RobotId()));
}

// ---- the window ----

namespace {

// Adds nothing of its own: it gives AddSubitemToNode a type to create, and only the table on its
// root is used.
class CrazyRobotChangeCandidateTableView : public UIItem {};

// A weapon counts once its robot has reached its highest level.
bool HasWeaponForBattles(const CrazyRobotModel& robot) {
    return robot.IsMaxLv() && robot.CurrentWeaponInfo && robot.CurrentWeaponInfo->HaveRTSEffect();
}

bool CanFight(const CrazyRobotModel& robot) { return !robot.Rs.empty() || HasWeaponForBattles(robot); }

// Skills by their ids, which are higher than those of effects.
OrderedMap<int32_t, float> BattleEffectsOf(const Ref<CrazyRobotModel>& robot) {
    // An empty slot gives an empty map, so GetPropertyList needs no special case for it.
    OrderedMap<int32_t, float> effects;
    if (!robot) return effects;
    // Entries that aren't numbers are skipped. The skills that remain count with their effect at
    // rank stage 1.
    for (const std::string& skill : robot->Rs)
        if (const auto id = ParseNumber<int32_t>(skill))
            effects.Set(*id, HeroSkillSpec::GetSkillRankEffect(*id, /*rankStage=*/1));
    if (HasWeaponForBattles(*robot))
        for (const Ref<CrazyRobotWeaponEffectModel>& effect : robot->CurrentWeaponInfo->Effect)
            if (CrazyRobotWeaponModel::IsRTSEffect(effect->I)) effects.Set(static_cast<int32_t>(effect->I), effect->V);
    return effects;
}

std::string NameOf(int32_t id) {
    // The limit itself still counts as an effect; only ids above it are skills. ValueText has to
    // draw the same line, or a row would mix a skill's name with an effect's value.
    if (id > HeroConst::MIN_RTS_SKILL_ID) return HeroSkillSpec::GetSkillName(id);
    return GameEffectSpec::EffectName(GameEffect{id});
}

std::string ValueText(int32_t id, float value) {
    // Covers both an effect that one robot lacks, 0, and the mark for "not compared", -1. Neither
    // is printed.
    if (value <= 0) return "";
    if (id > HeroConst::MIN_RTS_SKILL_ID) return HeroSkillSpec::GetSkillValue(id, value).FormatValue;
    const auto row = Game_EffectConfig::GetDataById(id);
    std::string text = row ? row->GetStringValue(value) : "";
    std::erase(text, '+');  // those of skills have none, either
    return text;
}

}  // namespace

void CrazyRobotChangeView::Open(const Ref<CrazyRobotModel>& current, Callback<Ref<CrazyRobotModel>> onConfirm,
                                Callback<> onDemount) {
    const Ref<CrazyRobotChangeView> view = OpenAlert<CrazyRobotChangeView>();
    view->mOnConfirm = std::move(onConfirm);
    view->mOnDemount = std::move(onDemount);
    // The left slot must be set before ShowCandidates, which reads it to leave out the present
    // robot.
    view->SetLeftContext(current);
    view->SetRightContext(nullptr);
    view->ShowCandidates();
}

void CrazyRobotChangeView::UpdateTargetViewByContext(CrazyRobotChangeCell& cell, const Ref<CrazyRobotModel>& robot) {
    cell.SetData(robot);
}

void CrazyRobotChangeView::ShowCandidates() {
    RefList<CrazyRobotModel> candidates = GetAllRobot();
    std::erase_if(candidates, [this](const Ref<CrazyRobotModel>& robot) {
        // If the left slot is empty, no robot counts as present, and each one that can fight is
        // offered.
        const bool isPresent = mLeftSlotContext && robot->RobotId() == mLeftSlotContext->RobotId();
        return isPresent || !CanFight(*robot);
    });
    ActiveCandidateNoneLabel(candidates.empty(), Lang::GetString("robot_reform7"));  // "No other robot can fight yet."
    // No table is created in this case. Pick uses the table, but is reached only through the
    // table's own cards.
    if (candidates.empty()) return;
    mCandidates = AddSubitemToNode<CrazyRobotChangeCandidateTableView>(mCandidatesPlace)->Root()->Get<TableView>();
    const auto bind = [this](CrazyRobotChangeCell& cell, const Ref<CrazyRobotModel>& robot) {
        cell.SetData(robot);
        // Comparing the objects is enough, because Pick puts the very object from this list into
        // the right slot. With no choice yet, no card is marked.
        cell.SetSelected(robot == mRightSlotContext);
        cell.SetClickAction({this, [this, robot] { Pick(robot); }});
    };
    ShowRows<CrazyRobotChangeCell>(mCandidates, candidates, bind);
}

void CrazyRobotChangeView::Pick(const Ref<CrazyRobotModel>& robot) {
    SetRightContext(robot);
    // The cards read the right slot when they are bound, so they are refreshed after it has
    // changed, to move the mark.
    mCandidates->RefreshDisplay();
}

std::vector<Row> CrazyRobotChangeView::GetPropertyList() {
    // This copy also receives the ids that only the chosen robot has, with 0. If the present robot
    // has effect 10 at 5 and the chosen one effect 20 at 3, the rows compare 5 with 0 and 0 with
    // 3.
    OrderedMap<int32_t, float> currentEffects = BattleEffectsOf(mLeftSlotContext);
    const OrderedMap<int32_t, float> chosenEffects = BattleEffectsOf(mRightSlotContext);
    for (const auto& [id, value] : chosenEffects)
        if (!currentEffects.Has(id)) currentEffects.Set(id, 0);
    constexpr float notCompared = -1;  // no other robot is chosen
    // Tells a missing effect from a missing robot. With a robot chosen, an effect it lacks counts
    // as 0 and so as a loss; without one, each row gets -1.
    const float valueOfMissing = IsChoiceNewSlot() ? 0 : notCompared;
    std::vector<Row> rows;
    for (const auto& [id, value] : currentEffects) {
        const float chosenValue = chosenEffects.Has(id) ? chosenEffects.Get(id) : valueOfMissing;
        rows.push_back({.EffectId = id,
                        .NameStr = NameOf(id),
                        .Value1 = ValueText(id, value),
                        .Value2 = ValueText(id, chosenValue),
                        .CompareResult = Row::GetEffectValueCompareResult(value, chosenValue)});
    }
    return rows;
}

void CrazyRobotChangeView::OnConfirmClicked() {
    mOnConfirm(mRightSlotContext);
    CloseAlert();
}

void CrazyRobotChangeView::OnDemountClicked() {
    if (mLeftSlotContext) mOnDemount();  // a stored robot may only be missing for now
    CloseAlert();
}

}  // namespace CrazyRobot
