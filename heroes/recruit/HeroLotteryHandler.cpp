/*
 * Keeps the recruiting pools, sends draws to the server and books what they bring. ParsePushInit
 * reads the account into LotteryModel and then builds the pages anew; a refresh runs the same
 * path. GenerateHeroActivityList picks the open pages from them. A draw goes from DoLotteryHero to
 * OnLotterySuccess, which updates counts, gold, heroes and bag before it reports to the caller.
 * Common, honour and confidential pages follow the counts in LotteryModel, so a new count for them
 * is written there.
 */
#include "heroes/recruit/HeroLotteryHandler.h"

#include "app/platform/PublishHelper.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/stock/HeroPieceMgr.h"
#include "heroes/recruit/RecruitParts.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "ui/alerts/ToastOf.h"

namespace {

bool IsGuest(int32_t heroLotteryId) {
    const int32_t specId = HeroSpec::GetHeroSpecIdByLotteryId(heroLotteryId);
    return specId == HeroIds::Id_JP_2127 || specId == HeroIds::Id_JP_2128;
}

}  // namespace

void HeroLotteryHandler::ParsePushInit(const SFSObject& data) {
    const SFSObject account = data.GetSFSObject("hero_lottery");
    if (account) LotteryModel.ParseFrom(account);
    if (const SFSObject prices = data.GetSFSObject("hero_lottery_config")) LotteryModel.ParseConfigFrom(prices);
    if (const SFSObject user = data.GetSFSObject("user")) LotteryModel.ParseFromUserInfo(user);
    if (const SFSObject counts = data.GetSFSObject("confidential_lottery"))
        counts.Read("confidential_lottery_times", LotteryModel.ConfidentialLotteryTimes)
            .Read("confidential_target_times", LotteryModel.ConfidentialTargetTimes);

    mPages.clear();
    // Needs the account and the user parsed above, because the offer for the first ten depends on
    // both. It also puts the common page first.
    InitNormalActivityPool(account);
    // Cleared before the loop, since AddPage only ever sets it. Without this it would stay on
    // after its page is gone.
    LotteryModel.HeroConfidentialRecruitSwitch = false;
    for (const HeroPoolKind& kind : HeroPoolKind::All().subspan(1)) {  // all but the common one
        if (kind.Type == EnumHeroRecruitType::Guest && !PublishHelper::IsJapanChannelAndGloablJPLang()) continue;
        for (const SFSObject& page : data.GetSFSArray(kind.PagesKey).Objects()) AddPage(kind, page);
    }
}

void HeroLotteryHandler::InitNormalActivityPool(const SFSObject& data) {
    HeroActivityObj& page = *mPages.emplace_back(Make<HeroActivityObj>(HeroPoolKind::All().front()));
    if (data) page.ParsePool(data);
    page.Follow(LotteryModel.NormalLotteryTimes, LotteryModel.NormalTargetTimes);
    ConvertToNormalPool(page);
    // The offer needs more than one second left. With now at 1000 and its end at 5000, the page
    // runs from 999 to 5000. After that GenerateHeroActivityList turns it into an ordinary day.
    if (LotteryModel.IsFirstTenRecruit && LotteryModel.FirstTenRecruitHeroItemKey.empty() &&
        LotteryModel.FirstTenEndTime - Recruiting::Now() > 1) {
        page.StartTime_First = page.StartTime;
        page.EndTime_First = page.EndTime = LotteryModel.FirstTenEndTime;
        page.strTipId = Lang::GetString("hirehero_sum_01");  // "An offer for your first ten draws."
    }
}

void HeroLotteryHandler::ConvertToNormalPool(HeroActivityObj& page) {
    page.StartTime = Recruiting::Now() - 1;
    page.EndTime = Recruiting::Now() + TimeHelper::ONE_DAY;
    page.StartTime_First = page.EndTime_First = 0;
    page.strTipId = Lang::GetString("hirehero_sum_04");  // "Heroes and their pieces, every day."
}

void HeroLotteryHandler::AddPage(const HeroPoolKind& kind, const SFSObject& data) {
    using enum EnumHeroRecruitType;
    HeroActivityObj& page = *mPages.emplace_back(Make<HeroActivityObj>(kind));
    page.ParsePage(data);
    // Follows after ParsePage, so that the page's own counts can't overwrite those of the account.
    if (page.Is(Honor)) page.Follow(LotteryModel.HonorLotteryTimes, LotteryModel.HonorTargetTimes);
    if (page.Is(Confidential)) page.Follow(LotteryModel.ConfidentialLotteryTimes, LotteryModel.ConfidentialTargetTimes);
    // A confidential page is treated like a guest page here if one of its star heroes passes
    // IsGuest. If several pages match, the last one sets the end time.
    if (page.Is(Guest) || (page.Is(Confidential) && std::ranges::any_of(page.GetStarHeroList(), &IsGuest))) {
        LotteryModel.HeroConfidentialRecruitSwitch = true;
        LotteryModel.HeroConfidentialRecruitEndTime = page.EndTime;
    }
}

// Pages marked IsTop go to the front one after another, so two of them, A then B, come out as B,
// A. The others keep their order. The method is const, yet it can renew the common page, which it
// reaches through a reference.
RefList<HeroActivityObj> HeroLotteryHandler::GenerateHeroActivityList() const {
    RefList<HeroActivityObj> open;
    for (const Ref<HeroActivityObj>& page : mPages) {
        // The everyday pool never closes: it gets another day.
        if (page->Is(EnumHeroRecruitType::Common) && page->EndTime <= Recruiting::Now()) ConvertToNormalPool(*page);
        // Its ticket must exist, but he needn't have one.
        if (Bag().EnsureGetItemById(page->One.ItemId) && Recruiting::Now() < page->EndTime)
            open.insert(page->IsTop ? open.begin() : open.end(), page);
    }
    return open;
}

// ---- a draw ----

Command HeroLotteryHandler::HeroRecruitCommand(const LotteryArgs& args) {
    const HeroPoolKind& kind = args.ActObj->Kind;
    Command command("hero.lottery");
    command.PutInt("type", kind.RequestType).PutInt("useDiamond", 0).PutInt("times", args.Times());
    command.PutInt("useGold", args.UseGold).PutUtfString("itemUuid", Bag().GetItemUUID(args.ItemId));
    command.PutUtfString("actId", args.ActObj->StrAid);
    if (*kind.RequestFlag) command.PutInt(kind.RequestFlag, 1);
    if (kind.Type == EnumHeroRecruitType::Honor && !args.IsTenLottery) command.PutInt("isstar_herou", 1);
    // The server takes "lowItem" to mean that ten tickets pay, of any kind, instead of one that is good for ten draws.
    if (args.IsTenLottery && args.NeedItemCount == 10) command.PutBool("lowItem", true);
    return command;
}

// The items leave the bag at once, and are given back if the draw is refused. Without an answer it may have been done.
void HeroLotteryHandler::DoLotteryHero(const LotteryArgs& args, Response onLotteryResponse) {
    // Built while the items are still in the bag, because it looks up the item's UUID there.
    Command command = HeroRecruitCommand(args);
    // Shared by the callbacks below. With 10 needed and 7 in the bag, 7 leave and at most 7 come
    // back. Whichever callback settles the draw sets it to 0, so nothing is given back twice or
    // after a success.
    const auto reservedItems = std::make_shared<int32_t>(std::min(args.NeedItemCount, Bag().GetItemCount(args.ItemId)));
    Bag().AddItemCount(args.ItemId, -*reservedItems);
    const Callback<> giveBack(this, [=] { Bag().AddItemCount(args.ItemId, std::exchange(*reservedItems, 0)); });
    const auto onError = [=](const std::string& code) {
        giveBack();
        ToastError(code);
        onLotteryResponse(false, {});
    };
    const auto onReply = [=, this](const SFSObject& reply) {
        *reservedItems = 0;
        OnLotterySuccess(args, reply, onLotteryResponse);
    };
    command.Waiting().OnError({this, onError}).OnRefused(giveBack).Send({this, onReply});
}

void HeroLotteryHandler::OnLotterySuccess(const LotteryArgs& args, const SFSObject& reply, const Response& onResponse) {
    ItemPresenterInfoList won;
    // Each draw has this list, even if it brought only pieces.
    if (const SFSArray heroes = reply.GetSFSArray("hero")) {
        UpdateLotteryTimes(args);
        HeroListMgr& list = mParentSystem.HeroListManager;
        // If the caller is still there it shows the heroes itself, so the usual popup is held
        // back, and only while these heroes are added.
        list.DisableOncePopupNewHero = onResponse.IsLive();
        for (const Ref<HeroCardInfo>& hero : list.AddHeroArray(heroes)) won.push_back(hero);
        list.DisableOncePopupNewHero = false;
    }
    if (args.UseGold > 0) Me().AddGold(-args.UseGold);
    // Only the reply to a free draw has times. Other draws were counted above.
    if (reply.ContainsKey("free_one")) LotteryModel.UpdateLotteryInfo(reply);
    if (const SFSObject goods = reply.GetSFSObject("goods")) Bag().UpdateItemCount(goods);
    for (const auto& pieces : mParentSystem.HeroPieceManager.AddHeroPieceAry_Return(reply.GetSFSArray("part")))
        won.push_back(pieces);
    // Only a paid ten-draw from the common pool uses up the offer; the page then becomes an
    // ordinary one at once, without waiting for new data.
    if (LotteryModel.IsFirstTenRecruit && args.IsTenLottery && !args.IsFree() &&
        args.ActObj->Is(EnumHeroRecruitType::Common)) {
        LotteryModel.IsFirstTenRecruit = false;
        ConvertToNormalPool(*args.ActObj);
    }
    onResponse(true, won);
}

void HeroLotteryHandler::UpdateLotteryTimes(const LotteryArgs& args) {
    using enum EnumHeroRecruitType;
    HeroActivityObj& page = *args.ActObj;
    // A full round starts the count again and keeps the rest: 95 and ten more with a target of 100
    // gives 105, then 5.
    int32_t times = page.CurrentLotteryTimes + args.Times();
    if (times >= page.TargetLotteryTimes) times -= page.TargetLotteryTimes;
    if (page.Is(Common)) LotteryModel.NormalLotteryTimes.SetValue(times);
    if (page.Is(Honor)) LotteryModel.HonorLotteryTimes.SetValue(times);
    if (page.Is(Confidential)) LotteryModel.ConfidentialLotteryTimes.SetValue(times);
    if (page.Kind.IsOfEvent()) page.CurrentLotteryTimes = times;
    if (args.IsTenLottery)
        ++LotteryModel.DailyTenLotteryTimes;
    else
        ++LotteryModel.DailySingleLotteryTimes;
}

// ---- other pools ----

void HeroLotteryHandler::DoRefreshLotteryInfo(Callback<> onRefreshed) {
    const auto onReply = [=, this](const SFSObject& reply) {
        // The pages are replaced before onRefreshed runs, so the caller can fetch the new list
        // there. Pages it holds from before no longer belong to the handler.
        OnRefreshLotteryResponse(reply);
        onRefreshed();
    };
    Command("hero.lottery.info").Loading().Send({this, onReply});
}

void HeroLotteryHandler::OnRefreshLotteryResponse(const SFSObject& data) {
    FlagHeroLotteryUpdate = false;
    ParsePushInit(data);
}
