#pragma once
// "Fighter Lottery": several machines, each with two kinds of draws, such as one or ten at once, and some with a big
// reward after a number of draws.

#include "activities/framework/GameActivity.h"
#include "city/items/views/ItemPriceButton.h"

namespace FighterLottery {

struct FighterLotteryModel : ISFSModel {
    struct Kind {
        int32_t LotteryTimes = 0;
        ItemPrice Price;
    };

    static constexpr size_t KindCount = 2;

    std::string LotteryId;
    Kind Kinds[KindCount];
    // Those on the page, all that can be drawn, and the big reward.
    ItemPresenterInfoList DisplayRwds, RwdPool, BigRwd;
    // Draws towards the big reward, and those that it takes. 0: there is none.
    int32_t CurrentLotteryTimes = 0, TargetLotteryTimes = 0;

    void ParseFrom(const SFSObject& data) override;
    const Kind& KindOf(int32_t times) const { return Kinds[times == Kinds[0].LotteryTimes ? 0 : 1]; }
    std::string GetConfirmTip(int32_t times) const;
    void CountDraws(int32_t times);
};

class FighterLottery : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    RefList<FighterLotteryModel> Models;

    void GetViewData(Callback<> callback);  // requests Models
    // The rewards are booked even if the callback's owner has gone.
    void Lottery(const std::string& id, int32_t times, Callback<ItemPresenterInfoList> callback);
    Ptr<FighterLotteryModel> GetModelById(const std::string& id) const;

    std::string GetTipStr() override;

private:
    void RefreshRedPoint();
};

}  // namespace FighterLottery
