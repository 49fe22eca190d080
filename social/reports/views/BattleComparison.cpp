/*
 * Turns what the two sides of a battle had into rows of text and draws those rows. The compare
 * functions share a pattern: get a list for each side, walk the left one while looking up its
 * match on the right, then append what only the right has. Either side's source may be null and
 * then counts as empty. Bonuses are first gathered as models, which keep the raw value for the
 * arrows apart from the text. ShowComparison hands the finished rows to cells, whose arrows and
 * tips depend only on the fields of the row.
 */
#include "social/reports/views/BattleComparison.h"

#include <algorithm>
#include <set>

#include "app/specs/GameHelpSpec.h"
#include "config/combat/ArmsTables.h"
#include "config/combat/HeroSkillTables.h"
#include "config/general/PlayerTables.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "heroes/core/skills/HeroSkillSpec.h"
#include "ui/ViewParts.h"

namespace Mail {

namespace {

// Stands in place of a number wherever a side has something without an amount, so it must differ
// from the "-" of a side that lacks it.
std::string WorksText() { return Lang::GetString("skill_short_label_work"); }

// ---- bonuses ----

// Effects that are skills of heroes. The second one is shown as the first.
constexpr int32_t armySkill = 1871, otherArmySkill = 2130, lordSkill = 1291;

// Rows of LorddetailsConfig that have rules of their own. Live tables may have them, ours don't.
constexpr int32_t talentRow = 46609;                            // among the heroes' talents it is called "Talent"
constexpr int32_t activeRows[] = {1856, 1889};                  // have no amount: they only show that they are active
constexpr int32_t strikeRow = 46679;                            // 20% for each step of defenders
constexpr int32_t troopStepRows[] = {46678, strikeRow, 46752};  // the others: 10%

// One bonus of one side. Rows of both sides with the same attribute stand beside each other.
struct MailBattleReportEffectModel {
    int32_t AttributeId = 0;  // a row of LorddetailsConfig; below 0: a skill of heroes
    std::string EffectName, EffectDetail;
    double EffectValue = 0;
    // AddSkillBonuses leaves this as it is, so the skills of heroes are written as percentages.
    EnumLordDetailsShowType EffectType = EnumLordDetailsShowType::Display_Percent;
    int32_t EffectOrder = 0;
    bool IsWarehouse = false;

    // These get the text of WorksText, and CompareBonus draws no arrow for them.
    bool HasNoAmount() const {
        return EffectType == EnumLordDetailsShowType::BattleReport || std::ranges::count(activeRows, AttributeId);
    }
};
using EffectModels = std::vector<MailBattleReportEffectModel>;

// Attack_Defend lists sides with a bar between them: "attack|defend" lets a row through for both,
// "attack" for the attacker alone. Parts are compared whole.
bool IsShown(const LorddetailsConfigLine& row, bool isAttacker) {
    const std::vector<std::string_view> sides = Split(row.Attack_Defend, '|');
    return row.Where == "mail" && std::ranges::count(sides, isAttacker ? "attack" : "defend") > 0;
}

// The pointer leads into the vector, so it is good only until something is added to or sorted in
// it. Null means that the side lacks the bonus.
const MailBattleReportEffectModel* FindBonus(const EffectModels& models, int32_t attribute) {
    const auto found = std::ranges::find(models, attribute, &MailBattleReportEffectModel::AttributeId);
    return found == models.end() ? nullptr : &*found;
}

// Skills are stored under their negated id, so that they can't meet a row of LorddetailsConfig
// with the same number: 1871 becomes -1871. Both sides use the same rule, which lets
// CompareEffects pair them.
void AddSkillBonuses(EffectModels& models, const EffectValues& effects) {
    for (const auto& [effect, value] : effects) {
        const auto id = static_cast<int32_t>(effect);
        const int32_t skill = id == otherArmySkill ? armySkill : id;
        const bool isSkill = skill == armySkill || skill == lordSkill;
        // A side with both 1871 and 2130 gets one row, with the value of whichever comes first in
        // its effects. The values aren't added up.
        if (isSkill && !FindBonus(models, -skill))
            models.push_back(
                {.AttributeId = -skill, .EffectName = HeroSkillSpec::GetSkillName(skill), .EffectValue = value});
    }
}

// A Value of 0 stands for a row none of whose effects the side has.
struct EffectAmount {
    GameEffect Effect{};
    double Value = 0;
};

// The first of the row's effects that the side has.
EffectAmount FirstEffectOf(const LorddetailsConfigLine& row, const EffectValues& effects) {
    // The order of ids in the row decides, not the size of the values. The first effect found ends
    // the search even if its value is 0, and AddListedBonuses then drops the row.
    for (const std::string_view id : row.Effect) {
        const auto effect = static_cast<GameEffect>(NumberOrZero(id));
        if (const double* value = effects.Find(effect)) return {effect, *value};
    }
    return {};
}

// Each effect counts once, for the first row that has it.
void AddListedBonuses(EffectModels& models, EnumMailEffectType type, const EffectValues& effects, bool isAttacker) {
    std::set<GameEffect> shownEffects;
    for (const LorddetailsConfigLine& row : LorddetailsConfig::DataList()) {
        if (!IsShown(row, isAttacker)) continue;
        const EffectAmount found = FirstEffectOf(row, effects);
        // This also drops the empty result of FirstEffectOf before its default effect can get into
        // shownEffects. Since only values above 0 are kept, BonusText can divide by them.
        if (found.Value <= 0) continue;
        const bool isTalent = type == EnumMailEffectType::HERO_SPECIALIZE && row.Id == talentRow;
        const std::string_view key = isTalent ? "talent_15" : row.Name;  // "Talent"
        const std::string name = Lang::GetString(key);
        // The name is tested first, so a row without a text doesn't use up its effect, and a later
        // row with the same effect can still show it. Swapping the two conditions would lose that
        // bonus.
        if (name.empty() || !shownEffects.insert(found.Effect).second) continue;
        models.push_back({.AttributeId = row.Id,
                          .EffectName = name,
                          .EffectDetail = row.Detail.empty() ? "" : Lang::GetString(row.Detail, found.Value),
                          .EffectValue = found.Value,
                          .EffectType = row.Show,
                          .EffectOrder = row.Mail_Order,
                          .IsWarehouse = key == "skill_short_label_SecretWarehouse"});
    }
}

// Sorts by the order of the table and then by id. Skills have order 0 and negative ids, so they
// stand before listed rows of order 0, with -1871 ahead of -1291.
EffectModels BonusesOf(EnumMailEffectType type, const EffectValues* effects, bool isAttacker) {
    EffectModels models;
    if (!effects) return models;
    AddSkillBonuses(models, *effects);
    AddListedBonuses(models, type, *effects, isAttacker);
    std::ranges::sort(models, {}, [](const MailBattleReportEffectModel& model) {
        return std::pair(model.EffectOrder, model.AttributeId);
    });
    return models;
}

// The cases go from special to general: no bonus, the warehouse with its own pair of texts,
// bonuses without an amount, those that grow with the defenders, and last the plain value with or
// without a percent sign.
std::string BonusText(const MailBattleReportEffectModel* model, bool isAttacker, int32_t defenders) {
    if (!model) return "-";
    constexpr int32_t openSecretRoom = 1001;
    if (model->IsWarehouse)
        return model->EffectValue == openSecretRoom ? WorksText() : Lang::GetString("airforce_skill_not_working");
    if (model->HasNoAmount()) return WorksText();
    // A bonus of defenders at home: it grows with their number, and the value is the number of troops in a step.
    if (std::ranges::count(troopStepRows, model->AttributeId) && !isAttacker && defenders > 0) {
        // With 50000 defenders and a value of 10000 there are 5 steps: 50% at 10 a step, or 100%
        // for strikeRow. A part of a step counts in proportion, as the division is done in
        // doubles. At 250000 defenders strikeRow would reach 500% and is cut to 200%.
        constexpr double maxPercent = 200;
        const double percentOfAStep = model->AttributeId == strikeRow ? 20 : 10;
        return "+" + NumberText(std::min(maxPercent, percentOfAStep * defenders / model->EffectValue), "F1") + "%";
    }
    return "+" + NumberText(model->EffectValue, "F1") +
           (model->EffectType == EnumLordDetailsShowType::Normal ? "" : "%");
}

// A side that lacks the thing comes in as 0, so any positive value puts the other one ahead. Equal
// values give no arrow.
EnumAhead AheadOf(double left, double right) {
    if (left == right) return EnumAhead::None;
    return left > right ? EnumAhead::Left : EnumAhead::Right;
}

// The same bonus of both sides; one of them may lack it.
ComparedRow CompareBonus(const MailBattleReportEffectModel* left, const MailBattleReportEffectModel* right,
                         const MailBattleReportInfoModel& report) {
    // At least one of the two must not be null. The name, the kind and the explanation come from
    // the left one if it exists, so an explanation that contains an amount gives the left side's.
    const MailBattleReportEffectModel& model = left ? *left : *right;
    const int32_t defenders = report.Def.ArmyTotal.Total;
    // The value of a warehouse is a state and not a size, so it gets no arrow either.
    const bool hasAmount = !model.HasNoAmount() && !model.IsWarehouse;
    const double leftValue = left ? left->EffectValue : 0, rightValue = right ? right->EffectValue : 0;
    return {.Name = model.EffectName,
            .Left = BonusText(left, report.IsAtk, defenders),
            .Right = BonusText(right, !report.IsAtk, defenders),
            .Ahead = hasAmount ? AheadOf(leftValue, rightValue) : EnumAhead::None,
            .Detail = model.EffectDetail};
}

// ---- skills of heroes ----

std::string SkillText(SkillAddType type, double value) {
    // A skill without a row in Skill_BaseConfig is taken as a percentage. This is settled before
    // the list of skills without an amount, so even those need their row to get the text of
    // WorksText.
    const std::string percent = "+" + NumberText(value, "F1") + "%";
    const auto row = Skill_BaseConfig::GetDataById(static_cast<int32_t>(type));
    if (!row) return percent;
    constexpr int32_t withoutAmount[] = {200, 216, 221};
    if (std::ranges::count(withoutAmount, static_cast<int32_t>(type))) return WorksText();
    // With a Desc_Ruler of 2 a value of 12.5 is written as a percentage with a decimal; with any
    // other it is a plain number without decimals.
    return static_cast<int32_t>(row->Desc_Ruler) == 2 ? percent : "+" + NumberText(value, "F0");
}

ComparedRow CompareSkill(SkillAddType type, const SkillEffects& left, const SkillEffects& right) {
    const double leftValue = left.Get(type), rightValue = right.Get(type);
    return {.Name = HeroSkillSpec::GetSkillName(type),
            .Left = left.Has(type) ? SkillText(type, leftValue) : "-",
            .Right = rightValue != 0 ? SkillText(type, rightValue) : "-",
            .Ahead = AheadOf(leftValue, rightValue),
            // Those that only the opponent has aren't explained.
            .Detail = left.Has(type) ? HeroSkillSpec::GetSkillDetail(type) : ""};
}

// ---- the trainings of troops ----

// The texts of the four trainings follow each other, as their ids do. Empty for any other skill.
constexpr int32_t firstTraining = 830101, trainings = 4;
std::string TrainingText(int32_t skillId, int32_t firstText) {
    // Skill 830103 has index 2 and so takes the text firstText + 2, for a name 161543. Skill
    // 830105 has index 4, which is out of range. The texts of a new training must therefore come
    // right after the others.
    const int32_t index = skillId - firstTraining;
    return index >= 0 && index < trainings ? Lang::GetString(firstText + index) : "";
}

}  // namespace

// Whether the left side attacked follows from report.IsAtk, and the right side always gets the
// opposite. That decides which rows of the table each may show. Both lists are complete before
// FindBonus looks into them, so its pointers hold while the rows are made.
ComparedRows CompareEffects(EnumMailEffectType type, const EffectValues* left, const EffectValues* right,
                            const MailBattleReportInfoModel& report) {
    const EffectModels leftBonuses = BonusesOf(type, left, report.IsAtk);
    const EffectModels rightBonuses = BonusesOf(type, right, !report.IsAtk);
    ComparedRows rows;
    for (const MailBattleReportEffectModel& bonus : leftBonuses)
        rows.push_back(CompareBonus(&bonus, FindBonus(rightBonuses, bonus.AttributeId), report));
    for (const MailBattleReportEffectModel& bonus : rightBonuses)
        if (!FindBonus(leftBonuses, bonus.AttributeId)) rows.push_back(CompareBonus(nullptr, &bonus, report));
    return rows;
}

// A side without skills is replaced by one shared empty object, which lets both loops and
// CompareSkill work with references and do without checks for null.
ComparedRows CompareSkills(const SkillEffects* left, const SkillEffects* right) {
    static const SkillEffects none;
    const SkillEffects& leftSkills = left ? *left : none;
    const SkillEffects& rightSkills = right ? *right : none;
    ComparedRows rows;
    for (const auto& [type, value] : leftSkills) rows.push_back(CompareSkill(type, leftSkills, rightSkills));
    for (const auto& [type, value] : rightSkills)
        if (!leftSkills.Has(type)) rows.push_back(CompareSkill(type, leftSkills, rightSkills));
    return rows;
}

// ---- the trainings of troops ----

std::vector<int32_t> GetSpecialTrainSkillList(const MailArmies* armies) {
    // Keeps the order in which the skills first appear among the armies. Each is listed once,
    // however many armies have it; zeros and armies without a row in ArmsConfig are left out.
    std::vector<int32_t> skills;
    if (!armies) return skills;
    const auto add = [&](int32_t skill) {
        if (skill != 0 && std::ranges::count(skills, skill) == 0) skills.push_back(skill);
    };
    for (const MailArmyInfoModel& army : *armies) {
        const auto row = ArmsConfig::GetDataById(army.ArmId);
        if (!row) continue;
        add(row->Special_Train_Skill);
        for (const std::string_view skill : Split(row->Arm_Skill, '|')) add(NumberOrZero(skill));
    }
    return skills;
}

// Skills of the right are checked against the left but not against each other, so the right list
// must have no repeats, as is true of those from GetSpecialTrainSkillList. A training is there or
// not, so the rows keep the default of no arrow.
ComparedRows CompareTraining(const std::vector<int32_t>& left, const std::vector<int32_t>& right) {
    std::vector<int32_t> all = left;
    std::ranges::copy_if(right, std::back_inserter(all), [&](int32_t id) { return std::ranges::count(left, id) == 0; });
    ComparedRows rows;
    for (const int32_t id : all)
        rows.push_back({.Name = TrainingName(id),
                        .Left = std::ranges::count(left, id) ? WorksText() : "-",
                        .Right = std::ranges::count(right, id) ? WorksText() : "-"});
    return rows;
}

std::string TrainingName(int32_t skillId) { return TrainingText(skillId, 161541); }  // "Hardened"

// "Trained to take less damage.", " They keep it wherever they fight."
std::string TrainingDescription(int32_t skillId) { return TrainingText(skillId, 162371) + Lang::GetString(162370); }

// ---- how they look ----

void MailBattleReportEffectCell::OnBind(Binder& node) {
    // The shade, the name and the right value are inherited from the row's base, and only the left
    // value is added here. The handlers read mRow when tapped, so they need binding only once,
    // whatever row the cell shows later.
    node("mSprBG", mShade)("Middle/mLblEffectName", mName)("Right/mLblEffectValueRight", mValue);
    node("Left/mLblEffectValueLeft", mLeftValue);
    node("Left/mSprIncreseLeft", mLeftArrow)("Right/mSprIncreseRight", mRightArrow);
    node("Middle", [this] { Explain(mRow.Detail); });
    node("Left", [this] { Explain(mRow.LeftDetail); });
    node("Right", [this] { Explain(mRow.RightDetail); });
    node("Middle/mBtnDetail", mDetailButton)("Left/mBtnDetailLeft", mLeftDetailButton);
    node("Right/mBtnDetailRight", mRightDetailButton);
}

// The row is copied because the taps need its explanations later. Arrows and buttons are set in
// both directions, so nothing of a former row stays when the cell gets a new one.
void MailBattleReportEffectCell::SetData(const ComparedRow& row) {
    mRow = row;
    mName->SetText(row.Name);
    mLeftValue->SetText(row.Left);
    mValue->SetText(row.Right);
    mLeftArrow->SetActive(row.Ahead == EnumAhead::Left);
    mRightArrow->SetActive(row.Ahead == EnumAhead::Right);
    mDetailButton->SetActive(!row.Detail.empty());
    mLeftDetailButton->SetActive(!row.LeftDetail.empty());
    mRightDetailButton->SetActive(!row.RightDetail.empty());
}

// The handlers sit on whole columns and not on the small buttons, so a tap can arrive where the
// button is hidden and there is nothing to explain.
void MailBattleReportEffectCell::Explain(const std::string& text) {
    if (!text.empty()) GameHelpSpec::ShowHelpTips(text);
}

void MailBattleReportEffectItem::OnBind(Binder& node) {
    node("Title/mLblTitle", mTitle)("mNodeThings", mThings);
    node("mNodeThings/mNodeLeft", mLeftThings)("mNodeThings/mNodeLeft/mLblNoneLeft", mLeftEmptyHint);
    node("mNodeThings/mNodeRight", mRightThings)("mNodeThings/mNodeRight/mLblNoneRight", mRightEmptyHint);
    node("mNodeEffect", mEffects);
}

void MailBattleReportEffectItem::SetTitle(const std::string& title) { mTitle->SetText(title); }

// Asking for either side makes the part for both visible. The hint follows the text alone: the
// container's contents aren't looked at here, so the caller passes a text just for a side that
// will get no things.
Ptr<Node> MailBattleReportEffectItem::Things(bool isLeft, const std::string& none) {
    mThings->SetActive(true);
    const Ref<StyledText>& label = isLeft ? mLeftEmptyHint : mRightEmptyHint;
    label->SetActive(!none.empty());
    label->SetText(none);
    return isLeft ? mLeftThings : mRightThings;
}

void ShowComparison(UIContainer& owner, Ptr<Node> column, const ComparedRows& rows) {
    // The index goes in with each row, as the cell can't tell its place in the column from the row
    // itself.
    owner.ShowItems<MailBattleReportEffectCell>(
        column, rows, [](MailBattleReportEffectCell& cell, const ComparedRow& row, int index) {
            cell.SetData(row);
            cell.SetIndex(index);
        });
}

}  // namespace Mail
