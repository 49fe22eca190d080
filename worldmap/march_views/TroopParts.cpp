/*
 * Turns the raw troop data of a march into hero cards and soldier cells for the views that show
 * them. Ids arrive as text, so each is parsed first, and entries that lead to no hero or kind are
 * dropped before a cell is made. ShowTroop joins both halves for a row that can be folded, and
 * Progress serves the bars.
 */
#include "worldmap/march_views/TroopParts.h"

#include "city/troops/views/SoldierCell.h"
#include "config/combat/ArmsTables.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/skills/HeroSkill.h"
#include "player/config/DataConfigModel.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"
#include "worldmap/marches/rallies/MassMarchTeamModel.h"

namespace {

// Null if the id is not a number or the table has no such kind.
Ptr<const ArmsConfigLine> KindOf(const SoldiersModel& soldiers) {
    const std::optional<int32_t> id = ParseNumber<int32_t>(soldiers.ArmyId);
    return id ? ArmsConfig::GetDataById(*id) : nullptr;
}

}  // namespace

void MarchArmyInfoSoldierNewItem::OnBind(Binder& node) {
    node("SoldierCell", mSoldier)("Texts/m_nameTxt", mNameText)("Texts/m_numTxt", mCountText);
}

// `line` must not be null; ShowSoldiers sees to that by way of Known. The pattern decides the look
// of the number: 12345 becomes "12345" with "{0}" and "12,345" with "{0:N0}".
void MarchArmyInfoSoldierNewItem::InitMarchArmyInfoItem(Ptr<const ArmsConfigLine> line, int32_t armyNumber,
                                                        const char* pattern) {
    mSoldier->DetailFlag = true;
    mSoldier->SetDataWhenUsedByInfoView(line);
    mNameText->SetText(Lang::GetString(line->Name));
    mCountText->SetText(Format(pattern, armyNumber));
}

const ItemSwitchModel& TroopParts::Switches() { return Tuning().Switch.ItemSwitch; }

RefList<HeroCardInfo> TroopParts::CardsOf(const std::vector<HeroesModel>& heroes) {
    RefList<HeroCardInfo> cards;
    for (const HeroesModel& model : heroes) {
        const std::optional<int32_t> specId = ParseNumber<int32_t>(model.SpecId);
        if (!specId) continue;
        const Ref<HeroCardInfo> hero = cards.emplace_back(Make<HeroCardInfo>(*specId, EnumHeroDataSource::Others));
        hero->SetStar(model.Star);
        hero->SetLevel(model.Level);
        hero->SetRankLevel(model.Rank);
        hero->SetRankExp(model.RankExp);
        // A hero may have no skill, hence the check.
        if (hero->Skill) hero->Skill->CurrentSpecSkillDirection = EnumSpecializedSkillDirectiion(model.SType);
    }
    return cards;
}

RefList<HeroCardInfo> TroopParts::SeenCardsOf(const std::vector<HeroesModel>& heroes) {
    return Switches().TowerDefence_HideHeroSwitch ? RefList<HeroCardInfo>() : CardsOf(heroes);
}

// Works on its own copy, so the caller's list keeps all its entries.
std::vector<SoldiersModel> TroopParts::Known(std::vector<SoldiersModel> soldiers) {
    std::erase_if(soldiers, [](const SoldiersModel& each) { return each.Count == 0 || !KindOf(each); });
    return soldiers;
}

void TroopParts::ShowSoldiers(UIContainer& owner, Ptr<Node> grid, const std::vector<SoldiersModel>& soldiers,
                              const char* pattern) {
    owner.ShowItems<MarchArmyInfoSoldierNewItem>(
        grid, Known(soldiers), [pattern](MarchArmyInfoSoldierNewItem& cell, const SoldiersModel& each) {
            cell.InitMarchArmyInfoItem(KindOf(each), each.Count, pattern);
        });
}

void TroopParts::ShowTroop(UIContainer& owner, Ptr<Node> heroGrid, Ptr<Node> soldierGrid,
                           Ptr<const MassMarchTeamMemberModel> troop) {
    const RefList<HeroCardInfo> cards = troop ? SeenCardsOf(troop->Heroes) : RefList<HeroCardInfo>();
    // The hero grid also hides for a troop whose heroes are none or hidden, while the soldier grid
    // depends only on there being a troop.
    heroGrid->SetActive(!cards.empty());
    owner.ShowItems<ItemPresenter>(heroGrid, cards, [](ItemPresenter& card, const Ref<HeroCardInfo>& hero) {
        card.SetContextScaleSize(HeroSize);
        card.SetContext(hero);
    });
    soldierGrid->SetActive(bool(troop));
    if (troop) ShowSoldiers(owner, soldierGrid, troop->Soldiers);
}

// With 30 s left of 120 the result is 0.75. More time left than the total, as before the start,
// gives 0, and an overdue arrival gives 1. The first check also keeps the division from a total of
// 0.
float TroopParts::Progress(int64_t remaining, int64_t total) {
    if (total <= 0) return 1;
    return std::clamp(1 - static_cast<float>(remaining) / static_cast<float>(total), 0.0f, 1.0f);
}
