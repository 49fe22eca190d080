/*
 * Keeps the server's current proposal and carries out the exchange. The replies about the pool and
 * about another proposal both end in OnProposal, which stores the offered kind, its price and the
 * candidates. Previews are built from the offered kind. The reply to the exchange swaps the heroes
 * in his list and voids the proposal.
 */
#include "heroes/recruit/exchange/HeroReplaceHandler.h"

#include "engine/core/Sort.h"
#include "heroes/core/HeroCommands.h"
#include "heroes/core/growth/HeroGrowthHandlers.h"
#include "heroes/core/rules/HeroSortHelper.h"
#include "heroes/recruit/RecruitParts.h"
#include "heroes/recruit/exchange/HeroReplacePair.h"
#include "ui/alerts/ToastOf.h"

// True means that the hero may be exchanged, so the ones with five stars are those left out.
bool HeroReplaceHandler::Filter5Star(const HeroCardInfo& hero) { return !hero.Include5Star(); }

HeroCards HeroReplaceHandler::HeroUsableList() const {
    HeroCards heroes = OwnHeroes().GetAllHero();
    std::erase_if(heroes, [](const Ref<HeroCardInfo>& hero) { return !Filter5Star(*hero); });
    SortBy(heroes, HeroSortHelper::SortByUseOderHero0);
    return heroes;
}

Ref<HeroCardInfo> HeroReplaceHandler::CreatePreviewReplaceHeroByMainHero(Ptr<HeroCardInfo> mainHero) const {
    // No proposal is known before the first reply or after an exchange, when the kind is -1.
    if (mOfferedHeroKind <= 0) return nullptr;
    return mainHero ? HeroReplacePair::PreviewReplacement(*mainHero, mOfferedHeroKind)
                    : Make<HeroCardInfo>(mOfferedHeroKind, EnumHeroDataSource::Others);
}

void HeroReplaceHandler::Send(Command& command, Callback<bool> whenDone, std::function<void(const SFSObject&)> take) {
    // The copy in `kept` holds the handler until the reply is dealt with, as `take` captures it
    // only as a plain pointer. `take` runs before whenDone, so the caller already finds the new
    // state.
    const auto onReply = [kept = Ref<HeroReplaceHandler>(this), whenDone, take](const SFSObject& reply) {
        take(reply);
        whenDone(true);
    };
    command.OnError(ToastErrorThen(whenDone)).Send({&Recruiting::Heroes(), onReply});
}

void HeroReplaceHandler::DoRequestReplacePoolList(Callback<> onResponse) {
    // With a pool at hand the callback runs within this call, and nothing is sent.
    if (!HeroReplacePoolList.empty()) return onResponse();
    const auto onReply = [=, this](const SFSObject& reply) {
        OnProposal(reply);
        onResponse();
    };
    Command("hero.replace.info").Loading().Send({this, onReply});
}

void HeroReplaceHandler::DoRefreshReplaceHero(Ptr<HeroCardInfo> mainHero, Callback<bool> onRefreshResponse) {
    // "sid" is a text, as it is empty while he has chosen no hero.
    Send(Command("hero.replace.refresh").PutUtfString("sid", mainHero ? std::to_string(mainHero->Id) : "").Waiting(),
         onRefreshResponse, [this](const SFSObject& reply) { OnProposal(reply); });
}

void HeroReplaceHandler::DoRepalceHero(const HeroCardInfo& mainHero, Callback<bool> onReplaceResponse) {
    // The UUID is copied into the callback, as mainHero is a reference that may no longer be valid
    // when the reply comes.
    Send(Command("hero.replace.commit").PutUtfString("uuid", mainHero.UUID).Waiting(), onReplaceResponse,
         [this, uuid = mainHero.UUID](const SFSObject& reply) { OnExchanged(reply, uuid); });
}

void HeroReplaceHandler::OnProposal(const SFSObject& reply) {
    reply.Take("item_id", RefreshCardId).Take("count", RefreshCardNeedCount).Take("t_hero", mOfferedHeroKind);
    // RefreshCardId has to be taken first, since the new count is booked under it.
    if (const SFSValue cardCount = reply.GetData("r_num")) Bag().UpdateItemCount(RefreshCardId, cardCount.ToLong());
    // A reply without this list keeps the old pool; one with it replaces the pool. Zeros are
    // skipped, so {7, 0, 9} gives two candidates.
    if (const SFSValue kinds = reply.GetData("heroes")) {
        HeroReplacePoolList.clear();
        for (const SFSValue& kind : kinds.Elements())
            if (kind.ToInt() != 0)
                HeroReplacePoolList.push_back(Make<HeroCardInfo>(kind.ToInt(), EnumHeroDataSource::Others));
    }
    if (const std::string faq = reply.EnsureGetUtfString("faq_id"); !faq.empty()) mFaq_ID = faq;
}

void HeroReplaceHandler::OnExchanged(const SFSObject& reply, const std::string& oldUuid) {
    if (reply.ContainsKey("uuid")) {  // ours always sends the new hero
        ToastOf(161120);              // "The hero was exchanged."
        HeroListMgr& list = OwnHeroes();
        list.RemoveHero(oldUuid);
        // On just while the hero is added, as he is shown by ShowHeroInfoView right after.
        list.DisableOncePopupNewHero = true;
        const Ref<HeroCardInfo> hero = list.AddHero(reply, /*isNewGotHero=*/true);
        list.DisableOncePopupNewHero = false;
        Recruiting::Heroes().ShowHeroInfoView(hero);
        // Until another proposal arrives, previews are null.
        mOfferedHeroKind = -1;
    }
    // Stands outside the branch above, so returned items are shown even if the reply names no new
    // hero.
    if (const SFSArray returned = reply.GetSFSArray("a_s_f")) ShowReturnedItems(returned);
}
