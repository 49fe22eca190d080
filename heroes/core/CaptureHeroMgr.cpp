/*
 * Keeps the list of captured heroes in step with the server and sends the player's verdicts on
 * them. ParsePushInit takes whole lists and UpdateHeroCapturedState single heroes; both make new
 * cards through ParsePrisoner. A verdict changes nothing until its reply reaches OnVerdict, which
 * removes the hero through DelCaptureHero. Revivals go past the list: OnReborn updates the
 * player's own hero and then tells the observers.
 */
#include "heroes/core/CaptureHeroMgr.h"

#include "city/buildings/BuildingSystem.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/core/HeroCommands.h"
#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroSources.h"
#include "login/session/SessionSystem.h"
#include "ui/alerts/ToastOf.h"

namespace {

Ref<HeroCardInfo> ParsePrisoner(const SFSObject& data) {
    const Ref<HeroCardInfo> hero = HeroCardInfo::Parse(data, EnumHeroDataSource::Others);
    // A hero whose kind this client doesn't know has read neither yet.
    data.Read("status", hero->Status);
    // A known kind can arrive here without it, too, if the data names neither owner nor captor.
    // CorrectCaptureHeroStatus uses CaptureData unchecked, so no card may enter the list without
    // one.
    if (!hero->CaptureData) (hero->CaptureData = Make<HeroCapture>())->ParseInit(data);
    return hero;
}

}  // namespace

void HeroCapture::ParseInit(const SFSObject& hero) {
    // The server counts in milliseconds, and whole seconds fit 32 bits: 1700000000000 becomes
    // 1700000000.
    const auto seconds = [&](const char* key) { return static_cast<int32_t>(hero.EnsureGetLong(key) / 1000); };
    DeathTime = seconds("deathTime");
    FreedomTime = seconds("freedomTime");
    RebirthTime = seconds("rebirthTime");
    BackTime = seconds("backTime");
    CapturePos = static_cast<int32_t>(hero.EnsureGetLong("capture_pos"));
    hero.Read("f_uid", CapturedID).Read("f_name", CapturedName).Read("f_alliance", CapturedAlliance);
    hero.Read("abbr", CapturedAn).Read("capture_uid", CaptureID).Read("capture_name", CaptureName);
    hero.Read("capture_alliance", CaptureAlliance).Read("capture_sid", CaptureSid).Read("mail_uid", CaptureMailUid);
    hero.Read("protectCount", ProtectCount);
    hero.Read("revive_advance_num", RebornAdvanceCount).Read("revive_normal_num", RebornNormalCount);
}

// Without the list the limits aren't read either. Changes made here don't raise
// CaptureInfoChangedObserver.
bool CaptureHeroMgr::ParsePushInit(const SFSObject& data) {
    if (!data.ContainsKey("herolist_capture")) return false;
    // Prisoners whom it doesn't mention stay: pushes and replies remove them. After a lost line, which may have cost a
    // push, HeroSystem has emptied the list before.
    for (const SFSObject& hero : data.GetSFSArray("herolist_capture").Objects()) {
        // A known prisoner is filled again in place, so that views which hold the card keep a
        // valid one.
        if (const Ptr<HeroCardInfo> prisoner = Prisoner(hero.EnsureGetUtfString("uuid")))
            prisoner->ParseOnInit(hero);
        else
            CaptureList.push_back(ParsePrisoner(hero));
    }
    data.Take("capture_limit", MaxCapturedNum).Take("capture_building_lv", CityLimit);
    data.Take("capture_hero_limit", HeroNumsLimit).Take("behead_limit_main", BeheadLimitMain);
    return true;
}

void CaptureHeroMgr::UpdateHeroCapturedState(const SFSObject& data) {
    if (!data) return;
    const Ref<HeroCardInfo> hero = ParsePrisoner(data);
    // Either status ends the captivity. The card parsed here then serves just to tell status and
    // uuid, and is dropped.
    if (hero->Status == EnumHeroStatus::Death || hero->Status == EnumHeroStatus::Back)
        return DelCaptureHero(hero->UUID);
    // A repeated push neither adds a second card nor raises the observer.
    if (Prisoner(hero->UUID)) return;  // the status follows from the time
    CaptureList.push_back(hero);
    CaptureInfoChangedObserver.OnNext();
}

// The comparison is strict: with a DeathTime of 1000 the hero can't be executed at second 1000,
// but can at 1001. Observers aren't told.
void CaptureHeroMgr::CorrectCaptureHeroStatus() {
    for (const Ref<HeroCardInfo>& hero : CaptureList)
        hero->Status = hero->CaptureData->DeathTime < TimeHelper::GetWorldTimestampInSec()
                           ? EnumHeroStatus::Captured_Can_Death
                           : EnumHeroStatus::Captured_Not_Death;
}

void CaptureHeroMgr::DelCaptureHero(const std::string& uuid) {
    // An unknown uuid gives a null Ref, which equals no entry. Nothing is erased then, and the
    // observer stays silent.
    if (std::erase(CaptureList, Ref<HeroCardInfo>(Prisoner(uuid)))) CaptureInfoChangedObserver.OnNext();
}

Ptr<HeroCardInfo> CaptureHeroMgr::Prisoner(const std::string& uuid) const {
    for (const Ref<HeroCardInfo>& hero : CaptureList)
        if (hero->UUID == uuid) return hero;
    return nullptr;
}

bool CaptureHeroMgr::CanBeHead() const { return BaseLevel() >= BeheadLimitMain; }
bool CaptureHeroMgr::CheckExecutionCondition() { return User().IsInSelfServer(); }

// ---- requests ----

void CaptureHeroMgr::SendHeroJailBeheadCmd(const std::string& uuid) {
    HeroJailBeheadCmd(uuid).Waiting().Send(HeroSources::Booking([this](const SFSObject& reply) { OnVerdict(reply); }));
}

void CaptureHeroMgr::SendHeroHailRepatriateCmd(const std::string& uuid) {
    HeroJailRepatriateCmd(uuid).Waiting().Send(
        HeroSources::Booking([this](const SFSObject& reply) { OnVerdict(reply); }));
}

// Both verdicts end here. A required level means a refusal, so the prisoner stays; a uuid means
// that it was carried out. A reply with neither changes nothing.
void CaptureHeroMgr::OnVerdict(const SFSObject& reply) {
    if (reply.ContainsKey("require_lv"))
        ToastOf(161000, reply.EnsureGetInt("require_lv"));  // "This needs Command Centre level {0}."
    else if (reply.ContainsKey("uuid"))
        DelCaptureHero(reply.EnsureGetUtfString("uuid"));
}

void CaptureHeroMgr::SendHeroRebornCommand(const std::string& uuid, Rebirth type) {
    HeroRebornCommand(uuid, static_cast<int32_t>(type))
        .Waiting()
        .Send(HeroSources::Booking([this](const SFSObject& reply) { OnReborn(reply); }));
}

void CaptureHeroMgr::OnReborn(const SFSObject& reply) {
    // Done before the hero is looked at: the item counts are taken over even if the reply brings
    // no hero.
    if (const SFSObject goods = reply.GetSFSObject("goods")) Bag().UpdateItemCount(goods);
    const SFSObject data = reply.GetSFSObject("hero");
    const Ptr<HeroCardInfo> hero = data ? OwnHeroes().UpdateHeroInfo(data) : nullptr;
    if (!hero) return;
    ToastOf("w10008");  // "Your hero has returned to life."
    NotifyHeroReborn(hero->UUID);
}

void CaptureHeroMgr::NotifyHeroReborn(const std::string& uuid) {
    // The observers hear of the single hero before the views of the whole list are told to update.
    HeroRebornObserver.OnNext(uuid);
    HeroSources::Heroes().HeroDataHandler.NotifyUpdateHeroList();
}
