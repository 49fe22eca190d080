#pragma once
// The page of an auction, the alliance's or the kingdom's, with the coins that the player can bid.

#include "activities/alliances/smileytreasure/SmileyTreasureActivity.h"
#include "ui/core/UIObject.h"

class CountdownLabel;

namespace SmileyTreasure {

class SmileyTreasureAuctionView : public UIItem {
public:
    SmileyTreasureAuctionView();

    void ShowView(EnumSmileyAuctionType auctionType);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    bool LacksAlliance() const;  // for its auction
    void AskForAuction();
    void RefreshView();
    const char* WhyNoGoods(bool hasBegun, bool isOver) const;
    void ShowPhase();
    int64_t EndTime() const;

    const Ref<SmileyTreasureActivity> mActivity;
    EnumSmileyAuctionType mAuctionType = EnumSmileyAuctionType::None;
    bool mHasAskedInAuction = false;  // before the auction begins, the server sends no treasures
    Ref<StyledText> mTimeTitle, mCoinTitle, mCoinCount, mNoTreasures;
    Ref<CountdownLabel> mTimeLeft;
    Ref<AdvancedImage> mCoinIcon;
    Ref<TableView> mTreasures;
};

}  // namespace SmileyTreasure
