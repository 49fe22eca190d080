/*
 * Reads the login data that concerns heroes as a whole and sends the requests that change it.
 * ParsePushInit fills the handbook, the space for heroes and the power constant; the rest of the
 * code reads them from here. Requests change local data only once the reply has come, and then
 * call the caller back, so the callback already sees the new state. Talent replies are passed on
 * to the skill effect provider of the parent system.
 */
#include "heroes/core/HeroDataHandler.h"

#include "app/audio/AudioSystem.h"
#include "city/items/ItemSystem.h"
#include "city/research/ScienceSystem.h"
#include "city/resources/ResourceSystem.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroCommands.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroSpecializedSkillEffectProvider.h"
#include "player/PlayerSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/FlyCell.h"
#include "ui/core/UIManager.h"

namespace {

constexpr EnumWorldResourceType spray = EnumWorldResourceType::ArmyCrystal;

// A talent may bring army crystal ("spray"; "t_spray" is what he then has). Those of our game server bring none.
void ShowCrystal(const SFSObject& reply) {
    // A reply without crystal leaves the player on the screen where he is.
    if (!reply.ContainsKey("spray")) return;
    UIManager::BackToUIMain();
    Systems().Audio()->PlayUIAudio("spray_get");
    // One cell flies for each full 100, but at least 2 and at most 10: 50 gives 2, 450 gives 4 and
    // 5000 gives 10.
    const int32_t flyingCells = std::clamp(reply.EnsureGetInt("spray") / 100, 2, 10);
    for (int32_t i = 0; i < flyingCells; ++i) FlyCell::FlyResource(spray, i);
}

}  // namespace

void HeroBagData::ParseHeroBagData(const SFSObject& data) {
    data.Take("heroSpace", mHeroSpace).Take("heroSpaceBuyMax", HeroSpaceBuyMax);
    data.Take("heroSpaceBuyNumber", HeroSpaceBuyNumber).Take("heroSpaceBuyCostGold", HeroSpaceBuyCostGold);
}

int32_t HeroBagData::HeroSpace() const {
    constexpr int32_t maxSpace = 10'000;  // the list has a row for each free place, too
    // The limit is applied after the effects, so that no effect can lift the space above it.
    return std::min(HeroSources::Effected(AttributeType::HeroSpace, mHeroSpace), maxSpace);
}

void HeroBagData::SetBaseHeroSpace(int32_t space) {
    mHeroSpace = space;
    // Subscribers get the space with effects, not the base value that was passed in.
    SubjectHeroSpace.OnNext(HeroSpace());
}

void HeroDataHandler::ParsePushInit(const SFSObject& data) {
    ParseHeroHandBook(data);
    BagData.ParseHeroBagData(data);
    data.Take("hero_power_constant", PowerConstant);
}

// ---- the handbook ----

void HeroDataHandler::ParseHeroHandBook(const SFSObject& data) {
    std::vector<int32_t>& ids = mHandbookIds;
    const auto isHidden = [](int32_t id) {
        const auto row = HeroConfig::GetDataById(id);
        return !row || !row->Display || !Hero_BaseConfig::GetDataById(id);
    };
    data.Read("heroIllustration", ids);
    // This also drops ids without a row in Hero_BaseConfig. The sort below relies on it, as it
    // reads that row's Order without a check.
    std::erase_if(ids, isHidden);
    if (ids.empty())  // always so with our game server, which sends no such list
        for (const HeroConfigLine& row : HeroConfig::DataList())
            if (!isHidden(row.Id)) ids.push_back(row.Id);
    // The key is negated to put the heroes with the highest Order first.
    SortByKey(ids, [](int32_t id) { return -Hero_BaseConfig::GetDataById(id)->Order; });
}

bool HeroDataHandler::IsInHandBook(int32_t specId) const { return std::ranges::count(mHandbookIds, specId); }

std::map<HeroGroup, HeroCards> HeroDataHandler::GetHeroHandBookList() const {
    using enum HeroGroup;
    // The groups are made beforehand, so that one without heroes is still there with an empty
    // list.
    std::map<HeroGroup, HeroCards> groups{{All, {}},  {Attack, {}},    {Affairs, {}},
                                          {Tech, {}}, {Diplomacy, {}}, {Defense, {}}};
    for (int32_t id : mHandbookIds) {
        const Ref<HeroCardInfo> hero = Make<HeroCardInfo>(id, EnumHeroDataSource::HandBook);
        groups[All].push_back(hero);
        // Looked up with find, as the index operator would add groups that the handbook doesn't
        // show. A hero of such a group appears under All alone; the others share one card between
        // All and their group.
        if (const auto group = groups.find(HeroListMgr::HeroGrouper(*hero)); group != groups.end())
            group->second.push_back(hero);
    }
    return groups;
}

// ---- what is unlocked ----

const std::vector<int32_t>& HeroDataHandler::GetSlotScienceIds(EnumHeroGuradArea area) {
    using enum EnumHeroGuradArea;
    static const std::map<EnumHeroGuradArea, std::vector<int32_t>> researches{
        {AREA_None, {}},
        {AREA_ECONOMICS, {750300, 751400, 751900}},
        {AREA_ATTACK, {750400, 751500, 752000}},
        {AREA_DEFENSE, {750500, 751600, 752100}},
        {AREA_TECHNOLOGY, {760300, 761000, 761600}},
        {AREA_MARCH, {750900, 751700, 752200}},  // seats in a march
    };
    // An area without an entry gets the empty list of AREA_None, so at() finds its key whatever is
    // passed.
    return researches.at(researches.contains(area) ? area : AREA_None);
}

int32_t HeroDataHandler::GetUnlockSlotNeedScienceId(EnumHeroGuradArea area) {
    const Ptr<ScienceSystem> science = Systems().Science();
    // The first research not yet done is the answer, so the order of the ids matters. For
    // AREA_ATTACK with 750400 at level 1 and 751500 at level 0 it is 751500. An area without
    // researches gives -1.
    for (int32_t id : GetSlotScienceIds(area))
        if (science->GetScienceLevel(id) <= 0) return id;
    return -1;
}

void HeroDataHandler::SetFiveStarHeroSwitch(std::string_view setting) {
    // Emptied first, so that a new setting replaces the old one. A text without a second part, or
    // one that begins with 1, then leaves no hero restricted.
    mWithoutFifthStar.clear();
    const std::vector<std::string_view> parts = Split(setting, ':');
    if (parts.size() < 2 || ParseNumber<int32_t>(parts[0]) == 1) return;
    for (int32_t id : ParseNumbers(parts[1])) mWithoutFifthStar.insert(id);
}

// ---- requests. The server calls talents weapons ----

void HeroDataHandler::BuyHeroSpace(Callback<bool> onBuyResponse) {
    const auto onReply = [this, onBuyResponse] {
        Me().AddGold(-BagData.HeroSpaceBuyCostGold);
        // Adds to the base space. HeroSpace() already holds the effects, and storing it would
        // count them twice.
        BagData.SetBaseHeroSpace(BagData.BaseHeroSpace() + BagData.HeroSpaceBuyNumber);
        onBuyResponse(true);
    };
    Command("hero.buyspace").Waiting().OnError(ToastErrorThen(onBuyResponse)).Send({this, onReply});
}

void HeroDataHandler::SendHeroTalentInfoCommand() {
    Command("hero.weapon.info")
        .Send({&mParentSystem.SpecSkillEffectProvider, &HeroSpecializedSkillEffectProvider::UpdateHeroTalentSkillInfo});
}

void HeroDataHandler::SendHeroTalentActiveCommand(int32_t heroSpecId, Callback<> onDone) {
    const auto onReply = [this, onDone](const SFSObject& reply) {
        // Comes before onDone, which may read the crystal or the talent's effects.
        OnTalentUsed(reply);
        onDone();
    };
    Command("hero.weapon.use")
        .PutUtfString("spec_id", std::to_string(heroSpecId))
        .Waiting()
        .LeadsTo(&ShowCrystal)
        .Send({this, onReply});
}

void HeroDataHandler::OnTalentUsed(const SFSObject& reply) {
    // "t_spray" is a total and is set, not added, so the same reply handled twice does no harm to
    // the amount.
    if (reply.ContainsKey("t_spray")) Resources().SetResPropertyByType(spray, reply.EnsureGetLong("t_spray"));
    mParentSystem.SpecSkillEffectProvider.UpdateHeroTalentSkillInfo(reply);
}

// The card is changed here, as its view may be gone by then.
void HeroDataHandler::SendUserHeroConsumeLockCommand(const std::string& uid, Callback<bool> onDone) {
    const auto onReply = [this, uid, onDone](const SFSObject& reply) {
        // The request doesn't say which state is wanted, so the new one is known only from the
        // reply.
        const bool isLocked = reply.EnsureGetBool("lock");
        // Looked up again by its id, since the hero may have been consumed while the request was
        // under way. The callback hears the result even then.
        if (const Ptr<HeroCardInfo> hero = mParentSystem.HeroListManager.GetHeroByUUID(uid))
            hero->IsLockedByUser = isLocked;
        onDone(isLocked);
    };
    Command("user.hero.consume.lock").PutUtfString("uid", uid).Waiting().Send({this, onReply});
}
