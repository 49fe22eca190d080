/*
 * Holds the player's heroes in three collections that must change together: the whole list, a map
 * by UUID and one by kind. Login records become cards over several frames, while heroes won later
 * come through AddHero; both ways end in InsertHero. Heroes on trial are kept apart and join only
 * where a method asks for them. Adding and removing fire Changed, on which live lists select their
 * heroes again. The marks of new heroes, saved on the device for each player, and the flags of the
 * hint bubbles are kept here too.
 */
#include "heroes/core/HeroListMgr.h"

#include "battle/modes/RTSStrikeBack.h"
#include "city/items/ItemSystem.h"
#include "config/combat/HeroSkillTables.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/reactive/CollectionViews.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/posts/HeroGuardEffectProvider.h"
#include "heroes/core/posts/HeroGuardHandler.h"
#include "heroes/core/posts/HeroOfficerEffectProvider.h"
#include "heroes/core/rules/HeroDynamicConfig.h"
#include "heroes/core/rules/HeroRankSpec.h"
#include "heroes/core/rules/HeroSortHelper.h"
#include "player/PlayerSystem.h"
#include "player/config/UnlockDataProvider.h"
#include "player/heads/PlayerHeroIconCtrl.h"
#include "scene/core/SceneSystem.h"

namespace {

// Selects its heroes anew whenever the player's heroes change.
struct FollowingHeroList : HeroListMgr::LiveList {
    struct SelectingCore final : Core {
        void Fill() {
            HeroCards heroes = select();
            // Without an orderer the heroes stay in the order in which the selection returned
            // them.
            if (orderer) SortBy(heroes, orderer);
            Refill(std::move(heroes));
        }
        Function<HeroCards> select;
        HeroListMgr::Order orderer;
        Disposable subscription;
    };
    explicit FollowingHeroList(const Ref<SelectingCore>& core) : ReactiveCollection(core) {}
};

bool IsQuietlyUnlocked(EnumUnlockType type) { return Unlocks().IsNewUnlockLevelUnlocked(type); }

// The player's own heroes who aren't among the records. A hero whom a battle lends isn't his.
std::vector<std::string> UuidsOfLost(const HeroCards& heroes, const std::vector<SFSObject>& records) {
    std::set<std::string> listedUuids;
    for (const SFSObject& hero : records) listedUuids.insert(hero.EnsureGetUtfString("uuid"));
    std::vector<std::string> lost;
    for (const Ref<HeroCardInfo>& hero : heroes)
        if (hero->IsMyHero() && !listedUuids.contains(hero->UUID)) lost.push_back(hero->UUID);
    // These are the heroes that ParsePushInit removes. Skipping the lent ones above keeps a login
    // during a battle from taking them away.
    return lost;
}

void UpdatePortraitOf(int32_t specId) {
    PlayerHeroIconCtrl& portraits = Systems().Player()->HeroIconCtrl;
    if (portraits.System_Pic_Switch) portraits.UpdateCurHeroIconData(specId);
}

}  // namespace

// ---- finding ----

Ptr<HeroCardInfo> HeroListMgr::OwnHero(const std::string& uuid) const {
    // Finds only cards that InsertHero has taken in, so heroes on trial are not among them. The
    // methods that change or remove a hero start here and do nothing for an unknown id.
    const auto found = mHeroesByUuid.find(uuid);
    return found == mHeroesByUuid.end() ? nullptr : found->second.Raw();
}

Ptr<LimitHeroCardInfo> HeroListMgr::TrialHero(std::string_view uuid) const {
    for (const Ref<LimitHeroCardInfo>& hero : mTrialHeroes)
        if (hero->UUID == uuid) return hero;
    return nullptr;
}

// Returns the stored list itself, or a shared empty one, so callers need no null check. Copy it
// before adding or removing heroes in a loop over it.
const HeroCards& HeroListMgr::GetHeroesOfKind(int32_t specId) const {
    static const HeroCards none;
    const auto found = mHeroesByKind.find(specId);
    return found == mHeroesByKind.end() ? none : found->second;
}

Ptr<HeroCardInfo> HeroListMgr::GetHeroByUUID(const std::string& uuid) const {
    if (uuid.empty()) return nullptr;
    // The player's own card comes before one on trial, and a battle's helper is asked last.
    // Whether the trial can be used isn't checked here, unlike in GetHeroListByUUIDs.
    if (const Ptr<HeroCardInfo> ownHero = OwnHero(uuid)) return ownHero;
    if (const Ptr<HeroCardInfo> trial = TrialHero(uuid)) return trial;
    return RTSStrikeBack::GetHeroCardInfoHelp(uuid, /*needInHelpTime=*/false);
}

Ptr<HeroCardInfo> HeroListMgr::TryGetHeroBySpecId(int32_t specId) const {
    Ref<HeroCardInfo> best;
    // A negative result puts the first hero ahead of the second, so one pass finds the best
    // without sorting. Of equal heroes the earlier stays, and a kind that the player lacks gives
    // null.
    for (const Ref<HeroCardInfo>& hero : GetHeroesOfKind(specId))
        if (!best || HeroSortHelper::SortByHero_Star_Level(hero, best) < 0) best = hero;
    return best;
}

HeroCards HeroListMgr::GetStrongestHeroes(int32_t count) const {
    // Sorts a copy, as the order of mAllHeroes must not change for other readers.
    HeroCards heroes = mAllHeroes;
    SortBy(heroes, HeroSortHelper::SortByHero_Star_Level);
    // Resizing beyond the list would append empty references, hence the clamp: with 3 heroes,
    // asking for 5 gives 3, and a negative count gives none.
    heroes.resize(std::clamp(count, 0, GetHeroCount()));
    return heroes;
}

HeroCards HeroListMgr::GetHeroListByUUIDs(std::string_view uuids, char split, const Filter& filter) const {
    HeroCards heroes;
    for (std::string_view uuid : Split(uuids, split)) {
        Ref<HeroCardInfo> hero = OwnHero(std::string(uuid));
        // A trial stands in only when there is no own hero with this id, and only while it can be
        // used. Ids that lead to no hero are skipped, so positions in the result needn't match
        // those in the text.
        if (const Ptr<LimitHeroCardInfo> trial = TrialHero(uuid); !hero && trial && trial->CanUse()) hero = trial;
        if (hero && (!filter || filter(hero))) heroes.push_back(hero);
    }
    return heroes;
}

HeroCards HeroListMgr::GetRelatedHeroList(const HeroCardInfo& mainHero) const {
    return AsFiltered(mAllHeroes, [&](const Ref<HeroCardInfo>& hero) {
        // The main hero is ruled out by UUID, not by kind, so that other cards of his kind are
        // judged like the rest.
        return hero->IsIdle() && !hero->Config.IsUnknow && HeroDynamicConfig::IsRelatedHeroes(mainHero.Id, hero->Id) &&
               hero->UUID != mainHero.UUID;
    });
}

HeroGroup HeroListMgr::HeroGrouper(const HeroCardInfo& hero) {
    // An unknown hero is sorted out before his type is read, and ends in Others by way of the
    // default.
    switch (hero.Config.IsUnknow ? EnumHeroAttrType::Unknown : hero.Config.Type()) {
        case EnumHeroAttrType::Affairs: return HeroGroup::Affairs;
        case EnumHeroAttrType::Attack: return HeroGroup::Attack;
        case EnumHeroAttrType::Defense: return HeroGroup::Defense;
        case EnumHeroAttrType::Tech: return HeroGroup::Tech;
        case EnumHeroAttrType::Diplomacy: return HeroGroup::Diplomacy;
        case EnumHeroAttrType::SpecializedSkills: return HeroGroup::SpecializedSkills;
        default: return HeroGroup::Others;
    }
}

// ---- live lists ----

HeroListMgr::LiveList HeroListMgr::MakeLiveList(Function<HeroCards> select, Order orderer) {
    const auto list = Make<FollowingHeroList::SelectingCore>();
    list->select = std::move(select);
    list->orderer = std::move(orderer);
    list->subscription = Changed.Subscribe({list, &FollowingHeroList::SelectingCore::Fill});
    // Changed tells only of later changes, so the first content has to be filled in here.
    list->Fill();
    return FollowingHeroList(list);
}

HeroListMgr::LiveList HeroListMgr::GetHeroListAsFilter(Filter filter, Order orderer) {
    // The filter is captured by value because it runs again at each change, long after this call
    // has returned.
    return MakeLiveList({this, [this, filter] { return filter ? AsFiltered(mAllHeroes, filter) : mAllHeroes; }},
                        std::move(orderer));
}

HeroListMgr::LiveList HeroListMgr::GetIdleHeroList() {
    // The status is read only when the list is filled. A hero who merely becomes busy stays in it
    // until Changed fires, for instance through RefreshHero.
    return GetHeroListAsFilter([](const Ref<HeroCardInfo>& hero) { return hero->IsIdle(); });
}

HeroListMgr::LiveList HeroListMgr::GetIdleAndUnLockedHeroList() {
    return GetHeroListAsFilter([](const Ref<HeroCardInfo>& hero) { return hero->IsIdle() && !hero->IsLockedByUser; });
}

HeroListMgr::LiveList HeroListMgr::GetHeroListByGroup(HeroGroup group, bool includeExperience) {
    return MakeLiveList({this, [=, this] { return HeroesOfGroup(group, includeExperience); }},
                        &HeroSortHelper::SortByUseOderHero0);
}

HeroCards HeroListMgr::HeroesOfGroup(HeroGroup group, bool includeExperience) const {
    HeroCards heroes = mAllHeroes;
    // Trials that are busy are included as well, since the player's own heroes aren't filtered by
    // status either.
    if (includeExperience)
        std::ranges::copy(GetCanUsedLimitHeroCardInfos(/*filterIdle=*/false), std::back_inserter(heroes));
    if (group == HeroGroup::All) return heroes;
    return AsFiltered(heroes, [&](const Ref<HeroCardInfo>& hero) { return HeroGrouper(*hero) == group; });
}

// ---- on trial ----

HeroCards HeroListMgr::GetCanUsedLimitHeroCardInfos(bool filterIdle) const {
    HeroCards heroes;
    for (const Ref<LimitHeroCardInfo>& hero : mTrialHeroes)
        if (hero->CanUse() && (!filterIdle || hero->IsIdle())) heroes.push_back(hero);
    return heroes;
}

Ptr<LimitHeroCardInfo> HeroListMgr::ParseExperienceHero(const SFSObject& data) {
    const Ref<LimitHeroCardInfo> hero = LimitHeroCardInfo::Parse(data);
    // The old card with this UUID goes first, so that parsing the same trial twice, as
    // ParsePushInit does, leaves one card. Whoever still holds the old card won't see later
    // changes.
    std::erase_if(mTrialHeroes, [&](const Ref<LimitHeroCardInfo>& old) { return old->UUID == hero->UUID; });
    mTrialHeroes.push_back(hero);
    Changed.OnNext();
    return hero;
}

// ---- adding ----

// Cards are made from the next frame on: they need the player's switches, which are read after the heroes. Heroes on
// trial are also made at once, as their event asks for them at the end of the login.
bool HeroListMgr::ParsePushInit(const SFSObject& data) {
    if (const SFSObject trial = data.GetSFSObject("experience_hero")) {
        ParseExperienceHero(trial);
        Timer::NextFrame({this, [this, trial] { ParseExperienceHero(trial); }}).AddTo(Disposables());
    }
    const SFSArray heroes = data.GetSFSArray("herolist");
    // False means that the data had no list of heroes, which differs from an empty list. A trial
    // in the same data has been taken in all the same.
    if (!heroes) return false;
    // After a short loss of the line: with it the reply may have been lost that removes the heroes he consumed.
    if (const auto lost = UuidsOfLost(mAllHeroes, heroes.Objects()); !lost.empty()) RemoveMultipleHeros(lost);
    LoadOverFrames(heroes.Objects(), 10);
    return true;
}

// Login data can come again: they only change the existing heroes.
void HeroListMgr::LoadOverFrames(std::vector<SFSObject> heroes, size_t totalFrame) {
    // Spreads the work over about totalFrame frames, but with at least 5 heroes in each. With 10
    // frames, 120 heroes make 13 a frame and take 10 frames; 20 heroes would make 3, are raised to
    // 5 and take 4.
    const size_t perFrame = std::max<size_t>(heroes.size() / totalFrame + 1, 5);
    const auto loadOne = [this](const SFSObject& hero) {
        const Ptr<HeroCardInfo> known = UpdateHeroInfo(hero);
        if (!known)
            InsertHero(Parse2Hero(hero), /*isNewGotHero=*/false);
        else if (!hero.ContainsKey("awake_skills_info"))
            known->ForgetAwakeSkills();
    };
    // The lambda is mutable because next keeps its place in the list from one frame to the next.
    auto loadSome = [=, this, heroes = std::move(heroes), next = size_t{0}]() mutable {
        NewHeroesKey();  // keeps it for OnUnloaded
        for (const size_t end = std::min(next + perFrame, heroes.size()); next < end; ++next)
            Guard("Loading a hero", [&] { loadOne(heroes[next]); });
        // Also true in the first frame for an empty list, so the timer stops then, too.
        if (next == heroes.size()) mLoading.Dispose();
        // Fired once for each batch, not for each hero, as every live list selects and sorts anew
        // each time.
        Changed.OnNext();
    };
    mLoading = Timer::EveryFrame({this, std::move(loadSome)});
}

Ref<HeroCardInfo> HeroListMgr::Parse2Hero(const SFSObject& data) {
    return HeroCardInfo::Parse(data, EnumHeroDataSource::MySelf);
}

bool HeroListMgr::InsertHero(Ptr<HeroCardInfo> hero, bool isNewGotHero) {
    // The map by UUID decides: if the id is already there, nothing is changed and the result is
    // false. Callers must fire Changed themselves, which lets them add many heroes and tell of it
    // once.
    if (!mHeroesByUuid.try_emplace(hero->UUID, hero).second) return false;
    mAllHeroes.push_back(hero);
    mHeroesByKind[hero->Id].push_back(hero);
    if (!isNewGotHero) return true;
    Add2NewHeroPool(hero->UUID);
    UpdatePortraitOf(hero->Id);
    return true;
}

void HeroListMgr::AddHero(Ptr<HeroCardInfo> hero, bool isNewGotHero, bool isBatchAdd) {
    if (!InsertHero(hero, isNewGotHero)) return;
    // Comes before the popup, so that the lists already hold the hero when he is shown.
    Changed.OnNext();
    if (isNewGotHero && !isBatchAdd) PopupGotNewHeroes({hero});
}

// For a hero whom a battle lends: a new one is shown there, too, and whatever DisableOncePopupNewHero says.
void HeroListMgr::AddHero(Ptr<HeroCardInfo> hero, const std::string& uuid, bool isNewGotHero, bool isBatchAdd) {
    // Must be set before the hero is added, as it becomes his key in the map.
    hero->UUID = uuid;
    AddHero(hero, isNewGotHero, /*isBatchAdd=*/true);
    if (isNewGotHero && !isBatchAdd) mParentSystem.ShowGetHeroView({hero});
}

// A second card of one hero would take the first one's seat in an office.
Ref<HeroCardInfo> HeroListMgr::AddHero(const SFSObject& data, bool isNewGotHero) {
    if (const Ptr<HeroCardInfo> ownHero = OwnHero(data.EnsureGetUtfString("uuid"))) return ownHero;
    const Ref<HeroCardInfo> hero = Parse2Hero(data);
    AddHero(hero, isNewGotHero, /*isBatchAdd=*/false);
    return hero;
}

HeroCards HeroListMgr::AddHeroArray(const SFSArray& array, bool isNewGotHero) {
    HeroCards heroes;
    for (const SFSObject& data : array.Objects()) {
        const Ptr<HeroCardInfo> ownHero = OwnHero(data.EnsureGetUtfString("uuid"));
        // Each hero is inserted within the loop, so an id that comes twice in the array finds the
        // first card again. Heroes he already had are returned with the new ones, but InsertHero
        // neither adds nor marks them.
        InsertHero(heroes.emplace_back(ownHero ? Ref(ownHero) : Parse2Hero(data)), isNewGotHero);
    }
    if (heroes.empty()) return heroes;
    Changed.OnNext();
    if (isNewGotHero) PopupGotNewHeroes(heroes);
    return heroes;
}

void HeroListMgr::PopupGotNewHeroes(const HeroCards& addList) {
    // Leaves before DisableOncePopupNewHero is used up, so the flag still holds for the next popup
    // outside a battle.
    if (Scenes().CurrentSceneType() == SceneType::RTSBattle) return;
    // The exchange clears the flag as it is read, so it holds back a single popup.
    if (!std::exchange(DisableOncePopupNewHero, false)) mParentSystem.ShowGetHeroView(addList);
    CheckBubbleFlags();
}

// ---- changing and removing ----

Ptr<HeroCardInfo> HeroListMgr::UpdateHeroInfo(const SFSObject& heroData) {
    const Ptr<HeroCardInfo> hero = OwnHero(heroData.EnsureGetUtfString("uuid"));
    if (!hero) return nullptr;
    // Kept because parsing may overwrite Id, while mHeroesByKind still lists the card under the
    // old kind.
    const int32_t kind = hero->Id;
    hero->ParseOnInit(heroData);
    if (hero->Id != kind) {  // he was reborn, and the answer was lost
        // Puts the old kind back into Id and passes the new one on, so that the change starts from
        // the state the map knows. If a card of kind 2001 reads 2005, Id is 2001 again when
        // SetSpecId_Force gets 2005.
        hero->SetSpecId_Force(std::exchange(hero->Id, kind));
        hero->ParseOnInit(heroData);  // again, with the new kind's tables
    }
    return hero;
}

void HeroListMgr::RefreshHero(Ptr<HeroCardInfo> item) {
    // Compares the cards themselves: another card with the same UUID, such as one made for a
    // preview, causes no refresh.
    if (item && OwnHero(item->UUID) == item) Changed.OnNext();
}

void HeroListMgr::OnKindChanged(HeroCardInfo& hero, int32_t oldSpecId) {
    // Expects hero.Id to be the new kind already. A card that wasn't listed under the old kind
    // isn't the list's own and is not added.
    if (std::erase(mHeroesByKind[oldSpecId], Ref(&hero))) mHeroesByKind[hero.Id].push_back(&hero);
}

void HeroListMgr::Add2GuardArea(EnumHeroGuradArea area, int32_t stationIndex, const std::string& uuid) {
    const Ptr<HeroCardInfo> hero = OwnHero(uuid);
    if (!hero) return;
    hero->StationId = area;
    hero->StationIndex = stationIndex;
    hero->Status = EnumHeroStatus::Station;
    mParentSystem.GuardEffectProvider.AddHero2Guard(area, uuid);
}

void HeroListMgr::RemoveFromGuardArea(const std::string& uuid) {
    const Ptr<HeroCardInfo> hero = OwnHero(uuid);
    if (!hero) return;
    // Has to run before StationId is reset below, as it needs the area that the hero is leaving.
    mParentSystem.GuardEffectProvider.RemoveHeroFromGuard(hero->StationId, uuid);
    hero->Status = EnumHeroStatus::Idle;
    hero->StationId = EnumHeroGuradArea::AREA_None;
    hero->StationIndex = 0;
}

void HeroListMgr::RemoveFromOfficer(const std::string& uuid) {
    if (const Ptr<HeroCardInfo> hero = OwnHero(uuid)) hero->SetOfficer(EnumOfficer::IDLE);
}

void HeroListMgr::RemoveMultipleHeros(const std::vector<std::string>& uuids) {
    std::set<int32_t> kinds;
    for (const std::string& uuid : uuids) {
        // An owning reference, as the collections let go of the card below while its Id is still
        // needed.
        const Ref<HeroCardInfo> hero = OwnHero(uuid);
        if (!hero) continue;
        // He leaves his posts while he can still be found: both methods look him up by UUID and
        // would do nothing after the erasing.
        if (hero->IsStation()) RemoveFromGuardArea(uuid);
        if (hero->IsOfficer()) RemoveFromOfficer(uuid);
        mHeroesByUuid.erase(uuid);
        std::erase(mAllHeroes, hero);
        std::erase(mHeroesByKind[hero->Id], hero);
        kinds.insert(hero->Id);
    }
    // Done after the loop, when it is clear which kinds are gone. Consuming two of three cards of
    // one kind leaves its portrait alone.
    for (int32_t kind : kinds)
        if (!HasHero(kind)) UpdatePortraitOf(kind);
    // Fires once for the whole batch, and not at all if none of the ids was known.
    if (!kinds.empty()) Changed.OnNext();
    CheckBubbleFlags();
}

void HeroListMgr::Clear() {
    // All three collections are emptied before Changed fires, so no subscriber sees them disagree.
    // Trials and the marks of new heroes stay.
    mAllHeroes.clear();
    mHeroesByUuid.clear();
    mHeroesByKind.clear();
    Changed.OnNext();
}

void HeroListMgr::OnUnloaded() {
    // Stopped first, or a later frame could put heroes into the emptied lists.
    mLoading.Dispose();
    // An empty key means that the marks were neither loaded nor saved under this player, so
    // nothing is written.
    if (!mNewHeroesKey.empty()) SaveNewHeroPool2Local();
    Changed.Dispose();  // first: nobody needs to hear that the list is empty
    Clear();
}

// ---- the marks of new heroes ----

const std::string& HeroListMgr::NewHeroesKey() {
    // Made once and then kept, so saving still works when the player's data is no longer at hand.
    // The id of the player in it keeps the marks of several accounts on one device apart.
    if (mNewHeroesKey.empty()) mNewHeroesKey = Me().Uid + "_new_hero_pool";
    return mNewHeroesKey;
}

void HeroListMgr::Add2NewHeroPool(const std::string& uuid) {
    // Splitting the saved text may yield an empty piece, as it ends with a separator; that must
    // not count as a hero.
    if (!uuid.empty()) mNewHeroes.insert(uuid);
    NewHeroCount.SetValue(static_cast<int32_t>(mNewHeroes.size()));
}

void HeroListMgr::RemoveFromNewHeroPool(const std::string& uuid) {
    mNewHeroes.erase(uuid);
    NewHeroCount.SetValue(static_cast<int32_t>(mNewHeroes.size()));
}

void HeroListMgr::ClearNewHeroPool() {
    ReadNewHeroes();  // or saving would bring the old marks back
    mNewHeroes.clear();
    NewHeroCount.SetValue(0);
    SaveNewHeroPool2Local();
}

void HeroListMgr::ReadNewHeroes() {
    // The flag is set before the work, so the marks are read and the listener is added only once,
    // however often this is called. Marks set before the reading are kept, as the saved ones are
    // added to the same set.
    if (std::exchange(mHasReadNewHeroes, true)) return;
    const std::string saved = UserDefaultSecured::GetStringForKey(NewHeroesKey());
    for (std::string_view uuid : Split(saved, '|')) Add2NewHeroPool(std::string(uuid));
    const auto onPause = [this](bool pause) {
        if (pause) SaveNewHeroPool2Local();  // the phone may end the game then, without a further word
    };
    Engine::Events().OnPause.AddListener({this, onPause});
}

void HeroListMgr::SaveNewHeroPool2Local() {
    ReadNewHeroes();  // or marks that haven't been read yet would be lost
    std::string text;
    // Each id is followed by the separator, the last one too: "a" and "b" are saved as "a|b|".
    for (const std::string& uuid : mNewHeroes) text += uuid + '|';
    UserDefaultSecured::SetStringForKey(NewHeroesKey(), text);
    UserDefaultSecured::Flush();
}

// ---- bubbles and red points ----

void HeroListMgr::TriggerCheckFlagJob() {
    ReadNewHeroes();
    CheckBubbleFlags();
}

void HeroListMgr::CheckBubbleFlags() {
    CheckHeroGuardBubbleFlag();
    CheckHeroOfficeBubbleFlag();
}

// A hint whose feature is locked at the first check comes only after another login.
void HeroListMgr::CheckHeroGuardBubbleFlag() {
    // The checks can only keep a flag or clear it. Once it is false, they do no more work until
    // something else sets it again.
    if (!FlagShowHeroGuardBubble) return;
    FlagShowHeroGuardBubble = false;
    if (!IsQuietlyUnlocked(EnumUnlockType::WR)) return;
    using enum EnumHeroGuradArea;
    const Ref<HeroGuardHandler> handler = Make<HeroGuardHandler>();
    const auto canBeManned = [&](EnumHeroGuradArea area) {
        // Must come before the questions below: HasUsableHero takes no area and goes by the
        // department set here.
        handler->SetCurrentDepartment(area);
        // A post calls for the player only if it has a free open slot and somebody to fill it.
        // With 1 guard and 2 open slots the heroes are looked at; with 2 guards they aren't.
        return std::ssize(mParentSystem.GuardEffectProvider.GetGuardHeroList(area)) <
                   handler->GetUnlockHeroGuardSlotNum(area) &&
               handler->BehaviorDataProvider->HasUsableHero();
    };
    FlagShowHeroGuardBubble =
        std::ranges::any_of(std::array{AREA_ECONOMICS, AREA_TECHNOLOGY, AREA_ATTACK, AREA_DEFENSE}, canBeManned);
}

void HeroListMgr::CheckHeroOfficeBubbleFlag() {
    if (!FlagShowHeroOfficeBubble) return;
    // Cleared before the checks, so that leaving early means no bubble.
    FlagShowHeroOfficeBubble = false;
    if (!IsQuietlyUnlocked(EnumUnlockType::ZHIHUI)) return;
    HeroOfficerEffectProvider& offices = mParentSystem.OfficerEffectProvider;
    FlagShowHeroOfficeBubble = std::ranges::any_of(EnumValues<EnumOfficer>(), [&](EnumOfficer type) {
        const Ptr<HeroOfficer> office = offices.GetOfficer(type);
        // The null check has to stay first, as the later conditions use the office. A shown and
        // unlocked office with a free seat is enough, unless its combination effect is already
        // active; whether a hero is available isn't asked here.
        return office && offices.IsShow(type) && office->IsUnLocked() && !office->IsActivedCombinationEffect() &&
               std::ssize(office->GenHeroOfficeList()) < office->Config->Slot;
    });
}

bool HeroListMgr::CheckHaveHeroRankUpOrStarUp() const {
    // The unlocking of rank upgrades is tested first and holds for both hints, so before it the
    // heroes aren't searched at all. The search ends at the first hero who can rise.
    return HeroRankSpec::IsRankUpgradeUnlocked() && std::ranges::any_of(mAllHeroes, [](const Ref<HeroCardInfo>& hero) {
               return HeroRankSpec::CheckHaveHeroRankUpgrade(hero) || HeroStarSpec::CheckHeroCanUpgradeStar(hero);
           });
}

// Refers to a member of the hero system, so fetch it anew instead of keeping it beyond that
// system's life.
HeroListMgr& OwnHeroes() { return Systems().Hero()->HeroListManager; }
