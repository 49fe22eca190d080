/*
 * Adapts the shared hero exchange page to the direct replacement: it supplies the texts, the list
 * of offers, the line about exchanges left and the question before an exchange. The data come from
 * the rows in the activity's DataList. ShowPool opens a dialog with one item for each row, which
 * shows the old hero, the price and the new hero side by side.
 */
#include "activities/heroes/heroexchange/ActivityHeroDirectReplaceView.h"

#include "activities/framework/ActivitySystem.h"
#include "city/items/views/ItemViewParts.h"
#include "city/rewards/RewardItemFactory.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/recruit/exchange/HeroPickers.h"
#include "heroes/views/HeroCardSmall.h"
#include "ui/alerts/UIAlertBody.h"

namespace HeroExchange {

namespace {

// An exchange on offer: the hero to give away, the one he gets, and the price.
class ActivityHeroDirectReplaceItem : public UIItem {
public:
    void Binding(const ActivityHeroDirectReplaceModel& data) {
        // A used-up offer stays in the list, with all three cards in grey.
        const bool isGray = data.IsUsedUp();
        ShowCard(*mOldHero, EnumRewardType::R_HEROBOX, data.OldHeroId, /*count=*/0, isGray);
        ShowCard(*mCost, EnumRewardType::R_GOODS, data.Price.ItemId, data.Price.Count, isGray);
        ShowCard(*mNewHero, EnumRewardType::R_HEROBOX, data.NewHeroId, /*count=*/0, isGray);
        // A limit below 1 means no limit, so nothing is shown. Otherwise the first number is what
        // is left, not what is used: with 2 of 5 exchanges left it reads 2/5.
        mExchangesLeft->SetText(
            data.ExchangeLimitNum < 1
                ? ""
                : Lang::GetString("limit_time", Format("{0}/{1}", data.ExchangeNum, data.ExchangeLimitNum)));
    }

private:
    void OnBind(Binder& node) override {
        node("Row/mNode1", mOldHero)("Row/mNode3", mCost)("Row/mNode5", mNewHero)("mLblLimit", mExchangesLeft);
    }

    // Heroes and prices share this path. A hero is passed with a count of 0, which hides the
    // number on his card.
    static void ShowCard(ItemCardWithNumber& card, EnumRewardType type, int32_t id, int64_t count, bool isGray) {
        constexpr float cardSide = 90;
        const Ref<ItemPresenterInfo> thing = RewardItemFactory::CreateRewardItem(type, count, std::to_string(id));
        // If the factory makes nothing for this id, the card keeps its earlier context, but size,
        // number and grey are still set.
        if (thing) card.SetContext(thing);
        card.SetContextScaleSize({cardSide, cardSide});
        card.SetNumberVisible(count > 0);
        card.SetGray(isGray);
        // Applies only to a card whose view is a HeroCardSmall; others keep their own style.
        if (const auto hero = card.Presenter()->GetItemView<HeroCardSmall>())
            hero->SetCardStyle(EnumHeroSmallCardStyle::BorderIconNoLvNoStar);
    }

    Ref<ItemCardWithNumber> mOldHero, mCost, mNewHero;
    Ref<StyledText> mExchangesLeft;
};

class ActivityHeroDirectReplaceDialog : public UIAlertBody {
public:
    void SetRows(const std::vector<ActivityHeroDirectReplaceModel>& rows) {
        ShowRows<ActivityHeroDirectReplaceItem>(mPairs, rows);
    }

private:
    void OnBind(Binder& node) override { node("Content/mNodeList", mPairs); }

    Ref<TableView> mPairs;
};

}  // namespace

ActivityHeroDirectReplaceView::ActivityHeroDirectReplaceView()
    : HeroExchangePage(GetActivity<ActivityHeroDirectReplaceActivity>(),
                       {.Title = "pls_choose_hero",
                        .NobodySuits = "Hero_exchange_9",  // "None of your heroes can be replaced."
                        .UsedUp = "Hero_exchange_10",      // "This hero can't be replaced any more..."
                        .Button = "Hero_exchange_2"}) {}   // "Replace"

void ActivityHeroDirectReplaceView::ShowPool() {
    // The rows go in unfiltered, so the dialog also lists offers that are used up and heroes that
    // he doesn't own.
    OpenAlert<ActivityHeroDirectReplaceDialog>()->SetRows(GetActivity<ActivityHeroDirectReplaceActivity>()->DataList);
}

std::string ActivityHeroDirectReplaceView::Tip(Ptr<const ActivityHeroDirectReplaceModel> chosen) {
    // No line appears before a hero is chosen, or for a row without a limit, where "0/0" would
    // look like used up.
    if (!chosen || chosen->ExchangeLimitNum < 1) return "";
    return Lang::GetString(Lang::LeftOver, Format("{0}/{1}", chosen->ExchangeNum, chosen->ExchangeLimitNum));
}

std::string ActivityHeroDirectReplaceView::Question(const HeroCardInfo& old, const HeroCardInfo& newHero) {
    // `old` must have a row in DataList, because ModelOf gives null without one. If the price has
    // no known item, its name stays empty in the question.
    const Ptr<ItemInfo> item = GetActivity<ActivityHeroDirectReplaceActivity>()->ModelOf(old)->Price.Item();
    // "Pay with {0} to replace {1} with {2}?"
    return Lang::GetString("Hero_exchange_3", item ? item->Name() : "", old.Name(), newHero.Name());
}

}  // namespace HeroExchange
