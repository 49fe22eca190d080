// The card for each category: a simple one where no feature has its own.

#include "activities/heroes/crazyrobot/CrazyRobotChangeView.h"
#include "airforce/equipviews/cards/EquipCards.h"
#include "airforce/views/AirplaneChangeView.h"
#include "airforce/views/PilotViews.h"
#include "app/specs/GameHelpSpec.h"
#include "city/items/RatioDataProvider.h"
#include "city/items/cards/AdornerBagItemInfo.h"
#include "city/items/cards/ItemCard.h"
#include "city/items/views/ItemViewParts.h"
#include "city/troops/weapons/TroopsWeaponCells.h"
#include "heroes/skills/SkillCards.h"
#include "heroes/views/HeroCardSmall.h"
#include "heroes/views/HeroMaterialCards.h"
#include "player/profession/gems/AgentGemPresentCell.h"
#include "towerdefence/views/TDChipViews.h"
#include "ui/items/ItemPresenterAdorner.h"
#include "ui/items/SimpleCard.h"
#include "ui/style/StyledText.h"

namespace {

// Gives each card class a plain function with the same signature, so that the table below can hold
// them side by side and a card is made only when its function is called.
template <class CARD>
Ref<UIItem> NewCard() {
    return Make<CARD>();
}

using CardCategory = EnumItemPresenterCategory;
// A new category needs a row here, or Of returns null for it. Each category has one row, so their
// order doesn't matter; with two, the first would win.
constexpr PresenterCard presenterCards[] = {
    // category, card, whether it uses the presenter's style
    {CardCategory::Item, NewCard<ItemCard>, true},
    {CardCategory::Hero, NewCard<HeroCardSmall>, true},
    {CardCategory::HeroExpCard, NewCard<HeroMaterialCard>, true},
    {CardCategory::HeroRankCard, NewCard<HeroMaterialCard>, true},
    {CardCategory::HeroPiece, NewCard<HeroPieceCard>, false},
    {CardCategory::RewardResCard, NewCard<SimpleCard>, true},
    {CardCategory::RewardAllianceResCard, NewCard<SimpleCard>, true},
    {CardCategory::RewardPointCard, NewCard<SimpleCard>, true},
    {CardCategory::HeroMaterialCard, NewCard<HeroMaterialCard>, true},
    {CardCategory::HeroSkillCard, NewCard<HeroSkillLargeCard>, true},
    {CardCategory::AirplanePilot, NewCard<CombinationPilotCell>, false},
    {CardCategory::AirplaneEquipInfo, NewCard<PresenterAfEquipCell>, true},
    {CardCategory::AirplaneComponent, NewCard<ItemPresenterAfComponentCell>, true},
    {CardCategory::VirtualItem, NewCard<SimpleCard>, false},
    {CardCategory::NewYearSticker, NewCard<SimpleCard>, false},
    {CardCategory::TroopsWeapon, NewCard<TroopsWeaponCell>, false},
    {CardCategory::Airplane, NewCard<AirplaneChangeCell>, false},
    {CardCategory::Robot, NewCard<CrazyRobot::CrazyRobotChangeCell>, false},
    {CardCategory::BluePrintMaterial, NewCard<SimpleCard>, false},
    {CardCategory::AgentGem, NewCard<AgentGemPresentCell>, true},
    {CardCategory::ActivityItem, NewCard<SimpleCard>, true},
    {CardCategory::TowerDefenceChip, NewCard<TDChipCell>, true},
};

}  // namespace

const PresenterCard* PresenterCard::Of(EnumItemPresenterCategory category) {
    const PresenterCard* found = std::ranges::find(presenterCards, category, &PresenterCard::Category);
    // The result points into the table itself, so it stays valid and nobody has to free it. For a
    // category without a row, find returns the end, which must not be read and becomes null.
    return found == std::end(presenterCards) ? nullptr : found;
}

// Makes a new panel on each call and returns null for a category that has none, so the caller has
// to test the result.
Ref<UIItem> IAdornerContextView::MakeFor(EnumItemPresenterAdornerCategory category) {
    switch (category) {
        case EnumItemPresenterAdornerCategory::BagItemInfo: return NewCard<AdornerBagItemInfo>();
        case EnumItemPresenterAdornerCategory::SimpleItemPresenterInfo:
            return NewCard<SimpleAdornerItemPresenterInfo>();
        default: return nullptr;
    }
}

bool RateInfoLink::HasRates(int32_t itemId) {
    // Both must hold: the switch is on and the map has an entry for the item.
    // AdornerBagItemInfo::HeightFor asks this too, so the height of the panel agrees with whether
    // Show displays the link.
    return Tuning().Switch.ClientSwitches.RatioDisplaySwitch &&
           ItemViews::Items().GetRatioDataProvider().RatioMap.Find(itemId);
}

void RateInfoLink::Show(Ptr<StyledText> label, int32_t itemId) {
    const bool hasRates = HasRates(itemId);
    label->SetActive(hasRates);
    // Without markup the colour tags would appear as part of the text. If there are no rates the
    // label is hidden, and its old text doesn't matter.
    label->SetMarkup(true);
    if (hasRates) label->SetText("<color=#95d1cf>" + Lang::GetString(Lang::DropRates) + "</color>");
}

void RateInfoLink::Open(int32_t itemId) {
    const std::string article = ItemViews::Items().GetRatioDataProvider().GetFaqId(itemId);
    // An item may have no article, in which case the click does nothing instead of opening an
    // empty help page.
    if (!article.empty()) GameHelpSpec::ShowSingleFAQByPublicId(article);
}
