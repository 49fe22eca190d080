#pragma once
// What the sources of recruiting share. No header includes it.

#include "city/items/views/ItemViewParts.h"
#include "config/guide/GuideTables.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroSources.h"
#include "heroes/views/HeroCardHelper.h"
#include "progression/purchases/PackOffers.h"

namespace Recruiting {

using HeroSources::Heroes, HeroSources::Switches;

inline int64_t Now() { return TimeHelper::GetWorldTimestampInSec(); }

template <class VIEW>
Ref<VIEW> OpenScreen() {
    return UIManager::CreateActionBarView<VIEW>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

// A card for each thing, in a row or grid.
template <class THING>
RefList<ItemPresenter> ShowCards(UIContainer& view, Ptr<Node> row, const RefList<THING>& things, float side) {
    return view.ShowItems<ItemPresenter>(row, things, [side](ItemPresenter& card, const Ref<THING>& thing) {
        card.SetContext(thing);
        card.SetContextScaleSize({side, side});
    });
}

bool IsTaught();  // the tutorial leads him through his first draw, or waits to begin with that

// Shows the label, and how many of the item he has and needs.
void SetIconNumberButtonInfo(IconNumberButton& button, const std::string& label, int32_t itemId, int64_t needCount);
std::string DrawLabel(bool isTen);

// ---- when he can't pay ----
void OfferGold(const std::string& itemName, int32_t price, Callback<> draw);

}  // namespace Recruiting
