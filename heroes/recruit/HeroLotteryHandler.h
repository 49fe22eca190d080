#pragma once
// The draws by which heroes are recruited: Systems().Hero()->LotteryHandler.

#include "app/KelBaseSystem.h"
#include "heroes/recruit/HeroLotteryModels.h"
#include "ui/items/ItemPresenterInfo.h"

class Command;
class HeroSystem;

class HeroLotteryHandler : public KelSystemController<HeroSystem> {
public:
    using KelSystemController::KelSystemController;

    // A draw that takes neither gold nor items is the free one.
    struct LotteryArgs {
        Ref<HeroActivityObj> ActObj;
        bool IsTenLottery = false;
        int32_t UseGold = 0, ItemId = 0, NeedItemCount = 0;

        bool IsFree() const { return UseGold == 0 && ItemId == 0; }
        int32_t Times() const { return IsTenLottery ? 10 : 1; }
    };
    using Response = Callback<bool, ItemPresenterInfoList>;  // gets the heroes, then the pieces, and must show them

    HeroLotteryModel LotteryModel;
    bool FlagHeroLotteryUpdate = false;  // the server has other pools now

    void ParsePushInit(const SFSObject& data);
    RefList<HeroActivityObj> GenerateHeroActivityList() const;  // those that are open, as they are shown

    void DoLotteryHero(const LotteryArgs& args, Response onLotteryResponse);
    void DoRefreshLotteryInfo(Callback<> onRefreshed);
    void OnRefreshLotteryResponse(const SFSObject& data);

private:
    void InitNormalActivityPool(const SFSObject& data);
    void AddPage(const HeroPoolKind& kind, const SFSObject& data);
    static void ConvertToNormalPool(HeroActivityObj& page);  // for another day, without the offer of the first ten

    static Command HeroRecruitCommand(const LotteryArgs& args);
    void OnLotterySuccess(const LotteryArgs& args, const SFSObject& reply, const Response& onResponse);
    void UpdateLotteryTimes(const LotteryArgs& args);

    RefList<HeroActivityObj> mPages;  // by type
};
