/*
 * Registers four server pushes by name and applies each to the hero system's state. Every handler
 * works on managers reached through mParentSystem and keeps nothing here. The subscriptions go
 * into this controller's disposables and so end with it.
 */
#include "heroes/core/HeroUpdatePushHandler.h"

#include "app/KelSystemManager.h"
#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/stock/HeroMaterialMgr.h"
#include "heroes/recruit/HeroLotteryHandler.h"
#include "net/NetSystem.h"

void HeroUpdatePushHandler::AddPushCommandHandler() {
    using Self = HeroUpdatePushHandler;
    constexpr std::pair<const char*, void (Self::*)(const SFSObject&)> pushes[] = {
        {"push.hero.lottery.update", &Self::OnPoolsChanged},
        {"push.hero.info", &Self::OnHeroInfo},
        {"push.hero.capture.state", &Self::OnCapture},
        {"push.user.herocard.add", &Self::OnPlunderedCards},
    };
    for (const auto& [name, handler] : pushes)
        Systems().Net()->SFS().AddPushCommandHandler(name, {this, handler}).AddTo(Disposables());
}

// The push's content is not read; it only raises a flag.
void HeroUpdatePushHandler::OnPoolsChanged(const SFSObject& data) {
    mParentSystem.LotteryHandler.FlagHeroLotteryUpdate = true;
}

// It brings new heroes. For one whom he has already, the server only tells the uses of the limited skill.
void HeroUpdatePushHandler::OnHeroInfo(const SFSObject& data) {
    if (!data.ContainsKey("uuid")) return;
    HeroListMgr& heroes = mParentSystem.HeroListManager;
    if (const Ptr<HeroCardInfo> hero = heroes.GetHeroByUUID(data.EnsureGetUtfString("uuid")))
        hero->UpdateSkillFreeSpeed(data);
    else
        heroes.AddHero(data, /*isNewGotHero=*/true);
}

// One push may carry his own hero, a single prisoner and a list of prisoners, in any mix, and each
// absent part is skipped.
void HeroUpdatePushHandler::OnCapture(const SFSObject& data) {
    if (const SFSObject heroData = data.GetSFSObject("hero")) {
        const Ptr<HeroCardInfo> hero = mParentSystem.HeroListManager.GetHeroByUUID(heroData.EnsureGetUtfString("uuid"));
        if (!hero) return;
        // The guard place is given up before ParseOnInit overwrites the hero's state. Afterwards
        // IsStation() would answer for the new status, and a hero just captured could stay listed
        // in the guard area.
        if (hero->IsStation()) mParentSystem.HeroListManager.RemoveFromGuardArea(hero->UUID);
        hero->ParseOnInit(heroData);
        mParentSystem.HeroDataHandler.NotifyUpdateHeroList();
    }
    CaptureHeroMgr& prison = mParentSystem.CaptrueHeroManager;
    if (const SFSObject prisoner = data.GetSFSObject("hero_capture")) prison.UpdateHeroCapturedState(prisoner);
    for (const SFSObject& prisoner : data.GetSFSArray("herolist_capture").Objects())
        prison.UpdateHeroCapturedState(prisoner);
}

// Experience cards that his troops have plundered. Live servers may send it.
void HeroUpdatePushHandler::OnPlunderedCards(const SFSObject& data) {
    // The push has the card's kind as a number while the stock is keyed by text, so 9001 becomes
    // "9001". The count is added to what he holds.
    for (const SFSObject& card : data.GetSFSArray("plunderExpcard").Objects())
        mParentSystem.HeroMaterialManager.AddCount2MaterialCard(std::to_string(card.EnsureGetInt("t")),
                                                                card.EnsureGetInt("c"));
}
