#pragma once
// The shop in which members spend their honour.

#include "app/KelBaseSystem.h"
#include "engine/reactive/Subject.h"

class AllianceSystem;
class SFSObject;

class AllianceShopCtrl : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;

    Subject<> AllianceShopBuyObserver;  // his honour or his remaining purchases have changed
    int32_t AllianceHonorPoint() const;
    const std::vector<int32_t>& AllianceGoodsList();  // in the shop's order
    void SendAllianceShopUserBuyCommand(int32_t goodsId, int32_t count, Callback<bool> whenDone);  // gets the success
    void NotifyAllianceShopBuy() { AllianceShopBuyObserver.OnNext(); }

    // ---- honour for invited players ----
    Subject<> InfiniteAllianceHonorObserver;
    int32_t InfiniteAlHonorInvitePoint = 0;                                  // for each of them
    int32_t InfiniteAlHonorTodayNumber = 0, InfiniteAlHonorTotalNumber = 0;  // earned today, and in all
    void RequestInfiniteAlHonorData();
    void ShowInfiniteAllianceHonorView();  // only tests open it

private:
    void OnBought(const SFSObject& reply, int32_t count);

    std::vector<int32_t> mGoods;
};
