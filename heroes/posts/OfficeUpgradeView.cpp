/*
 * Sets an office's effects at its present level beside those of the next and spends glory on the
 * rise. Open stores the office and subscribes RefreshView to the glory, so a change in the amount
 * redraws button and table. OnUpgrade sends the request if the glory suffices, and otherwise leads
 * to the items that give glory.
 */
#include "heroes/posts/OfficeUpgradeView.h"

#include "city/items/ItemSystem.h"
#include "city/items/usetool/UseToolViews.h"
#include "city/resources/ResourceModel.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/posts/HeroOfficerEffectProvider.h"
#include "heroes/posts/OfficeParts.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

ReactiveProperty<int64_t>& OwnGlory() { return Resources().Glory; }

struct OfficeEffectCellUpgradeModel : OfficeEffectCellModel, IDetailsTwoValue {
    using OfficeEffectCellModel::OfficeEffectCellModel;
    std::string GetFirValue() const override { return Effect.FormatValue; }
    std::string GetSecValue() const override { return NextValue; }

    // Filled in after construction, because the inherited constructor takes just the effect and
    // the stars.
    std::string NextValue;
};

}  // namespace

void OfficeUpgradeView::Open(HeroOfficer& officer) {
    const auto view =
        UIManager::CreateActionBarView<OfficeUpgradeView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
    view->mOffice = &officer;
    // mOffice has to be set before this, since RefreshView uses it at once. Open doesn't call
    // RefreshView itself, so the first drawing rests on the subscription. Adding it to the view's
    // disposables ties it to the view's life.
    OwnGlory().Subscribe({view, &OfficeUpgradeView::RefreshView}).AddTo(view->Disposables());
}

void OfficeUpgradeView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("city_office_upgrade_text"));
}

void OfficeUpgradeView::OnBind(Binder& node) {
    node("Head/mSprOffice", mOfficeIcon)("Head/mLblName", mName)("mNodeScroll", mGains);
    node("Bottom/mBtnUpgrade", mUpgradeButton, &OfficeUpgradeView::OnUpgrade);
}

void OfficeUpgradeView::RefreshView() {
    const HeroOfficer& office = *mOffice;
    mName->SetText(HeroOfficerSpec::GetOfficerNameWithLevel(office));
    mOfficeIcon->SetHotImageId(office.Icon());

    const bool isMax = office.IsMaxLevel();
    const int64_t glory = OwnGlory().Value();
    // A cost below 1 is shown as 1, so the text never asks for zero glory.
    const int64_t cost = std::max(1, office.GetNextLevelCost());
    mUpgradeButton->SetButtonLabelString(Lang::GetString(isMax ? "max_level" : "building_clickbtn_upgrade"));
    mUpgradeButton->SetSpriteName(isMax ? "" : "icon_HeroHonor");
    mUpgradeButton->SetNumberText(isMax ? "" : Format("{0:N0}/{1:N0}", glory, cost));
    mUpgradeButton->SetNumberTextColorOverride(glory < cost ? EnumTextStyleColorOverride::Warning
                                                            : EnumTextStyleColorOverride::Green);
    // Too little glory colours the number but leaves the button usable, because the press then
    // leads to the items that give more.
    mUpgradeButton->SetInteractable(!isMax);

    RefList<InfoDetailsInfo> rows;
    // Pairs the two lists by index: now[2] is shown beside next[2]. Both must therefore have the
    // same order, and next must be at least as long as now.
    const auto add = [&](const OfficeEffectValues& now, const OfficeEffectValues& next) {
        for (size_t i = 0; i < now.size(); ++i) {
            const auto row = Make<OfficeEffectCellUpgradeModel>(now[i], office.CurrentTotalStar());
            // At the highest level next isn't read at all, and the present value stands on both
            // sides.
            row->NextValue = (isMax ? now : next)[i].FormatValue;
            rows.push_back(row);
        }
    };
    add(office.GetBaseEffectList(), office.GetNextBaseEffectList());
    add(office.GetCombinationEffectList(), office.GetNextCombinationEffectList());
    ShowRows<OfficeDetailViewCell>(mGains, rows);
}

void OfficeUpgradeView::OnUpgrade() {
    if (!CanRiseOrTells(*mOffice)) return;
    // Redraws whatever the flag says, so the view matches the office after either outcome.
    const auto onRaised = [this](bool) { RefreshView(); };
    // Glory that exactly equals the cost is enough.
    if (OwnGlory().Value() >= mOffice->GetNextLevelCost())
        return Offices().DoUpgradeHeroOfficer(mOffice->Config->Type, {this, onRaised});
    const auto isOwned = [](int32_t id) { return Bag().IsEnoughItemCount(id, 1); };
    // With that switch on, the view opens only for items that he owns.
    if (HeroSources::Switches().GiftPackJumpSwitch && std::ranges::none_of(GoodsConfigLine::GloryItems, isOwned))
        return ToastOf("gongxun_insufficient");
    RefList<ItemInfo> items;
    // Ids for which the bag gives no item are left out of the list.
    for (int32_t id : GoodsConfigLine::GloryItems)
        if (const Ptr<ItemInfo> item = Bag().EnsureGetItemById(id)) items.push_back(item);
    Systems().Item()->ShowUseToolViewIconText(items, Make<UseItemTopTextData>(E_UseToolTopIconTextType::Glory));
}
