#pragma once
// The page of the hero cards: the game, the trade, and the rewards for sets of cards.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class PlayerMarketPanel;

namespace CardExchange {

class HeroCardExchange;
class HeroCardExchangeCardView;

class HeroCardExchangeView : public UIItem {
public:
    HeroCardExchangeView();

private:
    enum Tab { GameTab, TradeTab, RewardsTab };
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabChanged(int32_t index);
    void ShowExchange();
    void RefreshRedPoint();

    const Ref<HeroCardExchange> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<HeroCardExchangeCardView> mCardView;
    Ref<PlayerMarketPanel> mTradeView;
    bool mHasTrade = false;  // its tab was opened: from then on it keeps its page and filter
    Ref<TableView> mOffers;
};

}  // namespace CardExchange
