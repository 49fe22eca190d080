/*
 * Turns the packs of the catalogue into a page with one card per hero. HeroesOnSale walks through
 * the rewards of the packs, HeroIn finds the hero behind each reward, and HeroShopCell shows the
 * hero with the badge of the pack he was found in. The rows are built when the page is
 * initialized.
 */
#include "activities/stores/heroshop/HeroShopView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/stores/heroshop/HeroShopOperation.h"
#include "app/specs/GameHelpSpec.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/views/HeroCardMiddle.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/views/PackParts.h"
#include "ui/ViewParts.h"

namespace HeroShops {

namespace {

struct HeroShopModel {
    int32_t HeroSpecId = 0;
    Ref<GoldExchangeItem> Pack;  // the first one with this hero; the card shows its badge, such as "New"
};

// The id of the hero, or of the hero to whom the piece belongs; 0: neither.
int32_t HeroIn(const ItemPresenterInfo& reward) {
    using enum EnumItemPresenterCategory;
    // Checked before the reward type, so that these cards never count as a hero, whatever type
    // they carry.
    if (reward.Category == HeroExpCard || reward.Category == HeroRankCard) return 0;
    if (reward.RewardType == EnumRewardType::R_HEROBOX) return HeroSpec::GetSafeHeroSpecId(reward.Id);
    if (reward.RewardType == EnumRewardType::R_HEROPIECE) return HeroSpec::GetHeroSpecIdByPieceId(reward.Id);
    return 0;
}

// Keeps the order of the catalogue, and the first pack with a hero wins. If pack A holds hero 7
// and his pieces, and pack B holds heroes 7 and 9, the result is 7 with A and 9 with B. Rewards
// without a hero give 0 and are left out.
std::vector<HeroShopModel> HeroesOnSale() {
    std::vector<HeroShopModel> heroes;
    for (const Ref<GoldExchangeItem>& pack : HeroShopOperation::GetIapList())
        for (const Ref<ItemPresenterInfo>& reward : pack->ItemList()) {
            const int32_t hero = HeroIn(*reward);
            const bool isListed = std::ranges::count(heroes, hero, &HeroShopModel::HeroSpecId) > 0;
            if (hero != 0 && !isListed) heroes.push_back({hero, pack});
        }
    return heroes;
}

class HeroShopCell : public UIItem {
public:
    void Binding(const HeroShopModel& model) {
        mHeroCard->SetData(Make<HeroCardInfo>(model.HeroSpecId, EnumHeroDataSource::Others));
        // Pack is never null here, as HeroesOnSale fills it with a pack whose rewards it has just
        // read.
        mBadge->SetPack(*model.Pack);
    }

private:
    void OnBind(Binder& node) override { node("mHeroNode", mHeroCard)("m_newicon", mBadge); }
    void OnInitializeComponent() override {
        mHeroCard->CardStyle = EnumHeroCardMiddleStyle::IAP_Piece;
        // The card passes its own hero to the listener, so the listener holds nothing of the cell
        // and stays right when the cell is bound to another hero.
        mHeroCard->SetClickedListener(
            [](Ptr<HeroCardInfo> hero, EnumHeroCardMiddleStyle) { Systems().Hero()->ShowHeroInfoView(hero); });
    }

    Ref<HeroCardMiddle> mHeroCard;
    Ref<PackBadge> mBadge;
};

}  // namespace

void HeroShopView::Open() { UIManager::CreateActionBarView<HeroShopView>(); }

void HeroShopView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString(162306));  // "Heroes in Packs"
}

void HeroShopView::OnBind(Binder& node) { node("mGridTableView", mHeroes); }

void HeroShopView::OnInitializeComponent() { ShowRows<HeroShopCell>(mHeroes, HeroesOnSale()); }

void HeroShopView::OnCLickedHelpItem() { GameHelpSpec::ShowFAQSection(452321); }

}  // namespace HeroShops
