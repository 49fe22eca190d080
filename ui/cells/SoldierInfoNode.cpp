/*
 * Fills a panel about one kind of troops from an ArmyModel and the configuration tables. Both
 * public entries lead to Refresh, which stores the model in mArmy and then runs the Show methods,
 * each of which reads it from there. The head is optional, and without it the power moves down
 * beside the kind. With the head, the number of troops follows the model through a subscription
 * that lasts until the next Refresh; the other values are written once per Refresh. The details
 * open and close by a click, independently of the contents.
 */
#include "ui/cells/SoldierInfoNode.h"

#include <algorithm>

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/troops/TroopsSystem.h"
#include "city/troops/views/SoldierSkillItems.h"
#include "config/combat/ArmsViewTables.h"
#include "engine/text/Parse.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/style/StyledText.h"

namespace {

// `restraint` is the id of a row in Armyrestraint; an unknown one adds nothing.
void AddCategory(std::string& names, std::string_view restraint) {
    // Text that isn't a number gives no id and ends like an unknown row: names stays as it is. The
    // separator is added after that check, so a skipped id leaves no stray comma.
    const auto id = ParseNumber<int32_t>(restraint);
    const auto row = id ? Armyrestraint::GetLineData(*id) : nullptr;
    if (!row) return;
    if (!names.empty()) names += ", ";
    names += Lang::GetString(row->Category);
}

// "1;120|2;0": by how much it damages each.
std::string DamagedBy(std::string_view list) {
    std::string names;
    for (std::string_view entry : Split(list, '|')) {
        const std::vector<std::string_view> parts = Split(entry, ';');
        // An entry counts if it has exactly two parts and a percentage above 0. "1;120|2;0"
        // therefore names just the category of row 1.
        if (parts.size() == 2 && NumberOrZero<float>(parts[1]) > 0) AddCategory(names, parts[0]);
    }
    return names;
}

// "1|2"
std::string CounteredBy(std::string_view list) {
    std::string names;
    for (std::string_view id : Split(list, '|')) AddCategory(names, id);
    return names;
}

// Drilled troops have no row of their own: they stay in the class of the kind that they were.
Ptr<const Armycatagory_Line> CategoryOf(const ArmsConfigLine& troops) {
    // The result is null if neither id has a row, so callers check it before they read from it.
    const auto own = Armycatagory::GetLineData(troops.Id);
    return own ? own : Armycatagory::GetLineData(troops.Extend_Id);
}

// Each image takes up to two halves, from the first on. With 3 halves the first image is whole,
// the second half, and the rest are empty. The count goes on falling below 0 after that, which is
// why it is clamped before it serves as an index. Halves beyond the last image are not shown.
void ShowHalves(const std::vector<Ref<AdvancedImage>>& images, int32_t halves) {
    constexpr const char* stars[] = {"img_attr_star_bg", "img_attr_star_2", "img_attr_star_1"};  // none, half, whole
    for (const Ref<AdvancedImage>& image : images) {
        image->SetSprite(SpriteCollectionManager::GetSprite(stars[std::clamp(halves, 0, 2)]));
        halves -= 2;
    }
}

}  // namespace

// ---- parts ----

void SoldierInfoNode::BindRow(Binder& node, const std::string& path, const char* name, Row& row) {
    // The path must end with a slash, as the name is appended directly. This leaves row.node
    // unbound: OnBind sets it for the kind, the targets and the counter, and the other rows are
    // hidden through their parents or through their label and value.
    node(path + name + "Txt", row.label);
    node(path + name + "Value", row.value);
}

void SoldierInfoNode::OnBind(Binder& node) {
    node("Type", mType);
    node("Type/mNodeArmyType", &SoldierInfoNode::ToggleDetails);
    node("Type/mNodeArmyType/mSprArmyType", mTypeIcon);
    node("Type/mNodeArmyType/mSprArmyInfoArrow", mArrow);
    node("Type/m_iconName", mName);
    node("Type/Node/CCStackPanel/m_numTxt", mCountTitle);
    node("Type/Node/CCStackPanel/m_numValueTxt", mCount);
    BindRow(node, "Type/Node/m_fightNode/", "m_fight", mFight);
    node("mNodeDetail", mDetails);
    node("mNodeDetail/m_kelNode", mKind.node);
    BindRow(node, "mNodeDetail/m_kelNode/Node/", "m_kel", mKind);
    node("mNodeDetail/m_kelNode/Node/mNodeGeduan", mSeparator);
    BindRow(node, "mNodeDetail/m_kelNode/Node/", "m_power", mPower);
    node("mNodeDetail/m_rangeNode", mTargets.node);
    BindRow(node, "mNodeDetail/m_rangeNode/CCStackPanel/", "m_range", mTargets);
    node("mNodeDetail/m_counterNode", mCounter.node);
    BindRow(node, "mNodeDetail/m_counterNode/CCStackPanel/", "m_counter", mCounter);
    node("mNodeDetail/mNodeWeight", mWeightPart);
    BindRow(node, "mNodeDetail/mNodeWeight/Node/m_weightNode/", "m_weiht", mWeight);
    BindRow(node, "mNodeDetail/mNodeWeight/Node/m_upkeepNode/", "m_upkeep", mUpkeep);
    // Four rows of the same build, bound by one loop. For the first, the node is
    // "mNodeDetail/m_attackSpeedNode", its label lies below it at "m_attackSpeedTxt", and its
    // images at "m_attackSpeed/mStackPanelAttStar/attackSpeedStars". The names have to match the
    // layout.
    const std::tuple<Stars*, const char*, const char*, const char*> stars[] = {
        {&mAttack, "m_attackSpeed", "mStackPanelAttStar", "attackSpeedStars"},
        {&mDefence, "m_type", "mStackPanelDefStar", "typeStars"},
        {&mHealth, "m_flightshot", "mStackPanelHelStar", "flightshotStars"},
        {&mSpeed, "m_speed", "mStackPanelSpdStar", "speedStars"}};
    for (const auto& [row, name, panel, star] : stars) {
        const std::string path = Format("mNodeDetail/{0}Node", name);
        node(path, row->node);
        node(Format("{0}/{1}Txt", path, name), row->label);
        node(Format("{0}/{1}/{2}", path, panel, star), row->images, starCount);
    }
    node("mNodeDetail/mNodeArmSkill", mSkillPart);
    node("mNodeDetail/mNodeArmSkill/mLblArmSkill", mSkillTitle);
    node("mNodeDetail/mNodeArmSkill/mNodeSkillIcon", mSkills);
}

void SoldierInfoNode::ToggleDetails() {
    // Read before the switch, so that the details and the arrow both follow the new state.
    const bool opens = !mDetails->IsActive();
    mDetails->SetActive(opens);
    mArrow->SetSprite(
        SpriteCollectionManager::GetSprite(opens ? "production_soldier_btn_info1" : "production_soldier_btn_info2"));
}

// ---- contents ----

void SoldierInfoNode::RefreshModel(const Ref<ArmyModel>& armyModel) { Refresh(armyModel, /*withHead=*/true); }
void SoldierInfoNode::RefreshSoldierInfoView(const Ref<ArmyModel>& armyModel) {
    Refresh(armyModel, /*withHead=*/false);
}

// The order matters. mArmy comes first because all the steps below read it. The old subscription
// is cleared before ShowHead makes one for the new model: cleared later, the new one would be
// lost, and not cleared, the former troops would still write into mCount.
void SoldierInfoNode::Refresh(const Ref<ArmyModel>& armyModel, bool withHead) {
    mArmy = armyModel;
    ShowLabels();
    Disposables().Clear();
    mType->SetActive(withHead);
    if (withHead) ShowHead();
    ShowKind(withHead);
    ShowTargets();
    mWeightPart->SetActive(mArmy->isArmy);
    // A load below 1 shows as a dash. Troops that are no army have the whole part hidden, though
    // its texts are still set.
    mWeight.value->SetText(mArmy->Load < 1 ? "-" : NumberText(mArmy->Load, "N0"));
    mUpkeep.value->SetText(Format("{0:0.00}", mArmy->Upkeep));
    ShowStars();
    ShowSkills();
}

void SoldierInfoNode::ShowLabels() {
    // The list holds plain pointers just for this loop; the fields keep owning the labels. The
    // labels of the star rows are set in ShowStars, without the form that Labelled gives.
    const std::pair<StyledText*, const char*> labels[] = {{mKind.label.Raw(), "arms_label"},         // "Troops"
                                                          {mTargets.label.Raw(), "rts_name_99523"},  // "Attacks"
                                                          {mCounter.label.Raw(), "119455"},          // "Strong against"
                                                          {mFight.label.Raw(), "fightinginfonew_title"},  // "Power"
                                                          {mPower.label.Raw(), "fightinginfonew_title"},  // "Power"
                                                          {mWeight.label.Raw(), "ship_prop_resource_load"},
                                                          {mUpkeep.label.Raw(), "103606"}};  // "Upkeep"
    for (const auto& [label, key] : labels) label->SetText(Lang::Labelled(Lang::GetString(key)));
}

// The power stands beside the kind where there is no head that shows it.
void SoldierInfoNode::ShowKind(bool withHead) {
    // An army with the head shows just its kind; without the head it shows kind, separator and
    // power. Other troops show just the power, and with the head nothing is left, so the whole
    // node is hidden.
    const bool isSoldier = mArmy->isArmy;
    const auto category = CategoryOf(*mArmy->ArmsConfig);
    mKind.value->SetText(category && !category->Category.empty() ? Lang::GetString(category->Category) : "");
    mPower.value->SetText(Format("{0:0.0}", mArmy->Power));
    mKind.node->SetActive(isSoldier || !withHead);
    for (Ptr<Node> part : {mKind.label->GetNode(), mKind.value->GetNode()}) part->SetActive(isSoldier);
    for (Ptr<Node> part : {mPower.label->GetNode(), mPower.value->GetNode()}) part->SetActive(!withHead);
    mSeparator->SetActive(isSoldier && !withHead);
}

void SoldierInfoNode::ShowHead() {
    auto category = CategoryOf(*mArmy->ArmsConfig);
    // Without a category no sprite is asked for, and the null picture hides the icon, so that the
    // one of the former troops doesn't stay.
    Ref<Sprite> picture =
        category ? SpriteCollectionManager::GetSprite(std::string(category->Categoryimage)) : Ref<Sprite>();
    mTypeIcon->SetActive(picture != nullptr);
    mTypeIcon->SetSprite(picture);
    mName->SetText(Lang::GetString(mArmy->ArmsConfig->Name));
    // Only "You have:", as the number has a label of its own.
    mCountTitle->SetText(std::string(Trim(Lang::GetString(Lang::Have, ""))));
    mFight.value->SetText(Format("{0:0.0}", mArmy->Power));
    // The only place from which ShowCount is run, so without the head mCount keeps its old text,
    // hidden with mType.
    mArmy->Free.Subscribe({this, &SoldierInfoNode::ShowCount}).AddTo(Disposables());
}

void SoldierInfoNode::ShowCount() {
    // The cast makes the sum 64 bits wide before March is added. March itself is read anew each
    // time Free reports.
    mCount->SetText(NumberText(static_cast<int64_t>(mArmy->Free.Value()) + mArmy->March, "N0"));
}

// Counter is only shown: the game server goes by the percentages in Damage, which favour the same classes.
void SoldierInfoNode::ShowTargets() {
    mTargets.value->SetText(DamagedBy(mArmy->ArmsConfig->Damage));
    mCounter.value->SetText(CounteredBy(mArmy->ArmsConfig->Counter));
    // The row of the counter disappears if the table names none; the row of the targets stays even
    // when its text is empty.
    mCounter.node->SetActive(!mArmy->ArmsConfig->Counter.empty());
}

// The stars show the level, and in the last row the speed compared with the fastest troops.
void SoldierInfoNode::ShowStars() {
    Ptr<TroopsSystem> troops = HasSystems() ? Systems().Troops() : nullptr;
    const int32_t fastest = troops ? troops->Army().GetMaxSpeed() : 0;
    // Level 4 gives 5 halves: two whole stars, a half one and three empty ones. Level 11 gives 12,
    // which fills all six.
    const int32_t byLevel = mArmy->Level + 1;  // in half stars, like bySpeed: level 1 has a whole one
    constexpr float allHalves = 2 * starCount;
    const float shareOfFastest = fastest > 0 ? static_cast<float>(mArmy->Speed) / static_cast<float>(fastest) : 0;
    // The fraction is cut off: speed 7 against a fastest of 10 gives 8.4, so 8 halves or four
    // stars. The fastest troops reach all 12. Without systems, or with a maximum of 0, the share
    // is 0, which avoids the division.
    const auto bySpeed = static_cast<int32_t>(shareOfFastest * allHalves);
    const std::tuple<Stars*, const char*, int32_t> rows[] = {
        {&mAttack, "108607", byLevel},                      // "Attack"
        {&mDefence, "reslevel_name_4", byLevel},            // "Defence"
        {&mHealth, "103605", byLevel},                      // "Health"
        {&mSpeed, "city_office_effect_name_33", bySpeed}};  // "March speed"
    for (const auto& [row, key, halves] : rows) {
        row->node->SetActive(mArmy->isArmy);
        row->label->SetText(Lang::GetString(key));
        ShowHalves(row->images, halves == 0 ? 2 : halves);  // the slowest have a whole star, too
    }
}

void SoldierInfoNode::ShowSkills() {
    const std::vector<int32_t> skills = ParseNumbers(mArmy->ArmsConfig->Arm_Skill);
    mSkillPart->SetActive(mArmy->isArmy && !skills.empty());
    mSkillTitle->SetText(Lang::GetString("new_troops_5"));  // "Skills"
    // The node may still hold the skills of an earlier Refresh; without this the new ones would be
    // added behind them.
    RemoveSubitemsFromNode(mSkills);
    // The mark belongs to the kind of troops, so it is the same for all its skills.
    const bool isOfEvent = mArmy->ArmsConfig->IsLinkageArmy() || mArmy->ArmsConfig->IsChristmasArmy();
    for (int32_t id : skills) AddSubitemToNode<SoldierSkillItem>(mSkills)->SetData(id, isOfEvent);
}
