/*
 * Takes a hero draw from the tap to the result. Recruit finds the cost and either asks for a yes,
 * or offers a way to get what is missing. An accepted question leads to DoLottery, whose reply
 * refreshes the page, plays the room's animation and at its end opens the result. From there he
 * can draw again, which starts over at Recruit with a new check and price. The callbacks run
 * later, so they carry copies of the prices they were made with.
 */
#include "heroes/recruit/HeroRecruitContext.h"

#include "app/platform/PublishHelper.h"
#include "city/items/shop/ItemBuyAgent.h"
#include "heroes/recruit/HeroLotteryHandler.h"
#include "heroes/recruit/HeroRecruitAnimation.h"
#include "heroes/recruit/HeroRecruitResultViews.h"
#include "heroes/recruit/RecruitParts.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/PackOffers.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/alerts/CurrencyConfirmAlert.h"

// With 50 heroes in 50 places the answer is no while more places are for sale, and yes once none
// are.
bool HeroRecruitContext::CheckPack() {
    const HeroBagData& bag = Recruiting::Heroes().HeroDataHandler.BagData;
    return OwnHeroes().GetHeroCount() < bag.HeroSpace() || !bag.CanBuySpace();
}

bool HeroRecruitContext::IsFree(bool isTen) const {
    return ActivityObj->Kind.Pays == HeroPoolKind::Payment::Everyday &&
           Recruiting::Heroes().LotteryHandler.LotteryModel.CanFreeLottery(isTen);
}

void HeroRecruitContext::RenderButton(IconNumberButton& button, bool isTen) const {
    const Ref<ItemInfo> cost = ActivityObj->GetConsumeItem(isTen);
    Recruiting::SetIconNumberButtonInfo(button, Recruiting::DrawLabel(isTen), cost->Id, cost->Count.Value());
    button.SetInteractable(CheckPack());
}

// ---- the price ----

void HeroRecruitContext::Recruit(bool isTen) {
    // The buttons are disabled by the same check, but the bag may have changed since they were
    // drawn, and "again" on the result comes through here too.
    if (!CheckPack()) return;
    const Ref<ItemInfo> cost = ActivityObj->GetConsumeItem(isTen);
    if (IsFree(isTen) && !isTen && GuideProvider::IsInTutorial() && Recruiting::IsTaught())
        DoLottery(/*isTen=*/false);  // the tutorial has no step for the question
    else if (IsFree(isTen) || Bag().IsEnoughItemCount(cost->Id, cost->Count.Value()))
        AskBeforeDraw(isTen, *cost);
    else
        OfferMissing(isTen, cost);
}

void HeroRecruitContext::AskBeforeDraw(bool isTen, const ItemInfo& cost) {
    const HeroPoolKind& kind = ActivityObj->Kind;
    const bool isFree = IsFree(isTen);
    // The Chinese channel has its own text for each question except that of a paid draw of ten.
    const bool isChinese =
        kind.Type == EnumHeroRecruitType::Common && (isFree || !isTen) && PublishHelper::IsChinaChannel();
    const std::string question =
        Lang::GetString(std::string(isTen ? kind.ConfirmTen : kind.ConfirmOne) + (isChinese ? "_cn" : ""));
    // Copied out of the cost, since the answer comes after this method has returned and the
    // reference may no longer hold. It also makes the draw use the very price that the question
    // showed.
    const int32_t itemId = cost.Id, count = static_cast<int32_t>(cost.Count.Value());
    // A free draw passes no price at all: gold, item and count keep their default of 0.
    if (isFree)
        UIManager::CreateConfirmAlert(question, {this, [=, this] { DoLottery(isTen); }},
                                      Lang::GetString(Lang::Recruit));
    else
        UIManager::CreateCurrencyConfirmAlert(question, Lang::GetString(Lang::Recruit), count,
                                              {this, [=, this] { DoLottery(isTen, /*gold=*/0, itemId, count); }},
                                              cost.Icon())
            ->SetButtonStyle(ButtonStyleEnum::LargeButtonNormalBlue);
}

// Each way of paying has its own offer. Everyday pools can fall back on gold, ticket pools sell
// the missing tickets while the switch is on, and everything else, ten-only pools included, is
// sent to the packs.
void HeroRecruitContext::OfferMissing(bool isTen, const Ref<ItemInfo>& cost) {
    using enum HeroPoolKind::Payment;
    const HeroPoolKind::Payment pays = ActivityObj->Kind.Pays;
    if (pays == Everyday)
        OfferItemOrGold(isTen, cost);
    else if (pays == Tickets && Recruiting::Switches().GiftPackJumpSwitch)
        BuyGiftByNeedItem(cost);
    else
        OfferPacksWithTickets(*cost);
}

void HeroRecruitContext::OfferItemOrGold(bool isTen, const Ref<ItemInfo>& cost) {
    // Buying here only refreshes the page; he has to tap the draw again. The gold offer below, in
    // contrast, draws as soon as it is accepted.
    if (Recruiting::Switches().GiftPackJumpSwitch && !isTen)
        return ItemViews::Items().ShowItemStoreBuy(cost, /*isHotShop=*/false, /*itemWorldPos=*/{},
                                                   [refresh = OnRefresh] { refresh(); });
    const HeroLotteryModel& model = Recruiting::Heroes().LotteryHandler.LotteryModel;
    const int32_t price = isTen ? model.TenGoldCoinNum : model.OnceGoldCoinNum;
    Recruiting::OfferGold(cost->Name(), price, {this, [=, this] { DoLottery(isTen, price); }});
}

void HeroRecruitContext::OfferPacksWithTickets(const ItemInfo& cost) {
    const HeroActivityObj& page = *ActivityObj;
    // The ticket for ten is looked for in each case, the one for a single draw only in pools that
    // are paid with tickets.
    std::vector<int32_t> ids{page.Ten.ItemId};
    if (page.Kind.Pays == HeroPoolKind::Payment::Tickets) ids.push_back(page.One.ItemId);
    const auto showPacks = [ids, isChristmas = page.Is(EnumHeroRecruitType::Christmas)](IAPSystem& shop) {
        if (isChristmas)
            shop.ShowPackageListView(EnumIAPResType::ChristmasHeroRecruit);
        else
            shop.ShowPackageListView(EnumIAPItemType::TriggerIapType10, ids);
    };
    PackOffers::AskUnlessWithheld(cost.Name(), showPacks);
}

// Sells just what is lacking. For a need of 10 with 4 in the bag, at 50 gold each, it asks 300
// gold for 6. The price falls below 1 when the item has no gold price or nothing is missing, and
// then there is only a hint.
void HeroRecruitContext::BuyGiftByNeedItem(const Ref<ItemInfo>& need) {
    const int32_t missing = static_cast<int32_t>(need->Count.Value()) - Bag().GetItemCount(need->Id);
    const int32_t price = need->Config->Gold_Price * missing;
    if (price < 1) {
        UIManager::CreateConfirmAlert(Lang::GetString(163716));  // "You lack items. Packs hold more of them."
        return;
    }
    // The gold is checked on his yes and not before the question, so he learns the price even if
    // he can't pay it yet. Only OnRefresh is copied, so the purchase doesn't depend on this
    // context.
    const auto buy = [=, refresh = OnRefresh] {
        if (Systems().IAP()->ChecGoldAndShowGoToPay(price))
            ItemViews::Items().ItemBuyAgenter().Buy(need, missing, ItemViews::Gold(), [refresh] { refresh(); });
    };
    // "You have too few of: {0}. Pay {1:N0} gold instead?"
    UIManager::CreateCurrencyConfirmAlert(Lang::GetString(163837, need->Name(), price),
                                          Lang::GetString("TradingLine_Buy"), price, buy);
}

// ---- the draw ----

void HeroRecruitContext::DoLottery(bool isTen, int32_t gold, int32_t itemId, int32_t itemCount) {
    UIManager::AlertViewManager().CloseAllView();  // the last draw's result, too
    Recruiting::Heroes().LotteryHandler.DoLotteryHero(
        {ActivityObj, isTen, gold, itemId, itemCount},
        {this,
         [=, this](bool isSuccess, const ItemPresenterInfoList& won) { OnLotteryResponse(isTen, isSuccess, won); }});
}

// Refreshes first, on failure as well. The room is held weakly: if it is gone by the time of the
// reply, there is neither an animation nor a result view.
void HeroRecruitContext::OnLotteryResponse(bool isTen, bool isSuccess, const ItemPresenterInfoList& won) {
    OnRefresh();
    const Ref<HeroRecruitAnimationController> room = mAnimation.Lock();
    if (!isSuccess || !room) return;
    // Set anew before each play, because the room outlives a draw and would otherwise still have
    // the callback and skin of the last one.
    room->OnPlayCompleted = {this, [=, this](const ItemPresenterInfoList& cards) { ShowResult(isTen, cards); }};
    room->AniSkin = ActivityObj->Is(EnumHeroRecruitType::Link) ? EnumHeroRecruitAniSkin::LinkRecruit
                                                               : EnumHeroRecruitAniSkin::Defult;
    room->PlayAnimation(won);
}

void HeroRecruitContext::ShowResult(bool isTen, const ItemPresenterInfoList& won) {
    const auto result = HeroRecruitResultDetailView::Open(won);
    result->OnRecruitAgain = {this, [=, this] { Recruit(isTen); }};
    // Holds the view by a bare pointer. That is why the subscriptions below belong to the view's
    // own Disposables: they have to end with it.
    const auto showPrice = [=, this, view = result.Raw()] { RenderButton(view->RecruitButton(), isTen); };
    showPrice();
    // He may buy the tickets that he lacks.
    for (const int32_t id : {ActivityObj->One.ItemId, ActivityObj->Ten.ItemId})
        if (const Ptr<ItemInfo> ticket = Bag().EnsureGetItemById(id))
            ticket->Count.ObserveChange().Subscribe({this, showPrice}).AddTo(result->Disposables());
}
