#pragma once
// Connects a pool with its draw buttons: confirms the price, draws, plays the room's animation and shows the result.

#include "heroes/recruit/HeroLotteryModels.h"
#include "heroes/recruit/HeroRecruitAnimation.h"

class IconNumberButton;

class HeroRecruitContext : public Counted {
public:
    HeroRecruitContext(Ref<HeroActivityObj> page, HeroRecruitAnimationController& animationCtrl)
        : ActivityObj(std::move(page)), mAnimation(&animationCtrl) {}

    const Ref<HeroActivityObj> ActivityObj;
    Callback<> OnRefresh;  // after each reply and purchase

    void Recruit(bool isTen);
    bool IsFree(bool isTen) const;
    void RenderButton(IconNumberButton& button, bool isTen) const;
    // Only answers: HeroSpec::CheckPack tells him why not. A full room stops the draws only while he can buy more.
    static bool CheckPack();

private:
    void AskBeforeDraw(bool isTen, const ItemInfo& cost);
    void OfferMissing(bool isTen, const Ref<ItemInfo>& cost);
    void OfferItemOrGold(bool isTen, const Ref<ItemInfo>& cost);
    void BuyGiftByNeedItem(const Ref<ItemInfo>& need);
    void OfferPacksWithTickets(const ItemInfo& cost);
    void DoLottery(bool isTen, int32_t gold = 0, int32_t itemId = 0, int32_t itemCount = 0);
    void OnLotteryResponse(bool isTen, bool isSuccess, const ItemPresenterInfoList& won);
    void ShowResult(bool isTen, const ItemPresenterInfoList& won);

    Weak<HeroRecruitAnimationController> mAnimation;
};
