#pragma once
// "New Year Stickers": a book of five by five, patterns in it that can be redeemed, and a market for those that are
// missing. If the server names an item for the exchange, players pay with it, and a store takes it, too.

#include "activities/common/stores/ChristmasStoreCells.h"
#include "activities/common/stores/PlayerMarket.h"
#include "activities/framework/GameActivity.h"

class ItemInfo;
struct StickerConfigLine;

namespace NewYearStickers {

class NewYearStickerInfo : public ItemPresenterInfo {
public:
    NewYearStickerInfo(const StickerConfigLine& row, int64_t count);

    const std::string PlainIcon;  // without a festival
    const int32_t Pos;            // in the book, from 1 on
    bool IsNew = false;           // a deal has changed its count; shown nowhere
};

// A pattern. Patterns from the server have no row in the table, so each keeps its own copy.
struct NewaYearStickerRecipeInfo : Counted {
    int32_t Id = 0;
    int32_t Count = -1;  // how often it can still be redeemed; below 0: the server hasn't sent it
    std::vector<int32_t> Formula;
    std::string ActiveLogo;      // rows of "3" for an empty place and "4" for a sticker
    bool RecipeIsOpend = false;  // its rewards are known
    ItemPresenterInfoList RewardList;
};

class NewYearStickerActivity : public GameActivity<SkinActivityInfoV2> {
public:
    explicit NewYearStickerActivity(const ActivityContext& context);

    static constexpr int32_t ITEM_COUNT = 5;  // stickers in a row of the book

    RefList<NewYearStickerInfo> Stickers;  // by their places
    RefList<NewaYearStickerRecipeInfo> Recipes;
    ItemPresenterInfoList BigRewardList;  // for the whole book
    int32_t FinalRewardCount = 0;         // how often it can still be claimed
    int32_t LeftRewardTimes = 0;          // as sent; shown nowhere
    RefList<ActivityChristmasStoreCellModel> StoreModels;
    const Ref<PlayerMarket> Market;
    Subject<> RefreshData, StoreChanged;  // RefreshData: the book has changed

    bool NewFunction() const { return mExchangeItemId != 0; }  // the server has named an item for the exchange
    Ptr<ItemInfo> ExchangeItem() const;
    std::string WaysToGetCoins() const;  // a line for each

    bool IsRecipeEnough(const NewaYearStickerRecipeInfo& recipe) const;
    bool IsBookFull() const;
    bool HasClaims(int32_t left) const { return !NewFunction() || left > 0; }  // without that item, nothing is limited
    bool CanClaim(const NewaYearStickerRecipeInfo& recipe) const {
        return IsRecipeEnough(recipe) && HasClaims(recipe.Count);
    }
    bool CanClaimBook() const { return IsBookFull() && HasClaims(FinalRewardCount); }
    int32_t RecipeRedPoint() const;  // patterns that he can redeem

    // ---- stickers that a reward brings ----
    Ptr<NewYearStickerInfo> AddStickerCount(int32_t itemId, int64_t count);  // to his book
    static Ref<NewYearStickerInfo> CreateStickerCount(int32_t itemId, int64_t count);

    // ---- requests ----
    void SendStickersBbookInfoCommand();                    // requests the book
    void SendStickerRecipeRewardCommand(int32_t recipeId);  // redeems a pattern
    void SendFinalRewardCommand();                          // claims the reward for the whole book
    void CmdGetPanelData();                                 // requests StoreModels
    void CmdBuy(const ActivityChristmasStoreCellModel& goods, int32_t count, Callback<bool> callback);  // in the store

    void OnCreate() override;
    void OnParseActivityInfoData(const SFSObject& data) override;
    void OnAllSystemInitEnd() override;
    std::string GetTipStr() override;

private:
    void InitStickers();
    void InitRecipes();
    void TakeBook(const SFSObject& data);
    void TakeRecipes(const SFSArray& config);
    void TakeNumbersForRules(const SFSObject& data);
    void TakeStickers(const SFSArray& owned);
    void UpdateRecipe(const SFSObject& data);
    void SendRewardCommand(const std::string& id, bool isFinal);
    void RefreshRedPoint() { BoolNotify().SetValue(RecipeRedPoint() > 0 || CanClaimBook()); }

    int32_t mExchangeItemId = 0;
    bool mHasServerRecipes = false;
    // For the rules: what brings stickers and coins, and how many. None: the server hasn't named it.
    std::optional<int32_t> mMostFromMonsters, mMostFromTraining, mMostFromBattles, mCoinsForTraining, mCoinsForBattle;
};

}  // namespace NewYearStickers
