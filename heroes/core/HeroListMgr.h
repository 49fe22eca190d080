#pragma once
// The player's heroes: the one place where they are added, found and removed. Those on trial stand beside them.

#include <set>
#include <unordered_map>

#include "app/KelBaseSystem.h"
#include "engine/reactive/ReactiveCollection.h"
#include "heroes/core/HeroCardInfo.h"

class HeroSystem;

class HeroListMgr : public KelSystemController<HeroSystem> {
public:
    using KelSystemController::KelSystemController;
    using Filter = Function<bool, Ref<HeroCardInfo>>;
    using Order = Function<int32_t, Ref<HeroCardInfo>, Ref<HeroCardInfo>>;
    // Follows the heroes while somebody holds it. It is refilled once for each reply, and only its count notifies.
    using LiveList = ReactiveCollection<Ref<HeroCardInfo>>;

    Subject<> Changed;  // heroes came, went or were refreshed
    ReactiveProperty<int32_t> NewHeroCount;
    bool DisableOncePopupNewHero = false;  // for the next new heroes: whoever sets it shows them
    bool FlagShowHeroGuardBubble = true, FlagShowHeroOfficeBubble = true;  // hints: once off, they stay so

    // ---- finding and counting ----
    const HeroCards& GetAllHero() const { return mAllHeroes; }  // in the order in which they came
    const HeroCards& GetHeroesOfKind(int32_t specId) const;
    int32_t GetHeroCount() const { return static_cast<int32_t>(mAllHeroes.size()); }
    int32_t GetHeroCountBySpecId(int32_t specId) const { return static_cast<int32_t>(GetHeroesOfKind(specId).size()); }
    bool HasHero(int32_t specId) const { return GetHeroCountBySpecId(specId) > 0; }
    Ptr<HeroCardInfo> GetHeroByUUID(const std::string& uuid) const;  // also one on trial, or lent
    Ptr<HeroCardInfo> TryGetHeroBySpecId(int32_t specId) const;      // the strongest of the kind
    HeroCards GetStrongestHeroes(int32_t count) const;
    HeroCards GetHeroListByUUIDs(std::string_view uuids, char split, const Filter& filter = nullptr) const;
    HeroCards GetRelatedHeroList(const HeroCardInfo& mainHero) const;  // idle ones of the same kind and its other forms
    static HeroGroup HeroGrouper(const HeroCardInfo& hero);

    LiveList GetHeroListAsFilter(Filter filter, Order orderer = nullptr);
    LiveList GetHeroListAsSorted(Order orderer) { return GetHeroListAsFilter(nullptr, std::move(orderer)); }
    LiveList GetIdleHeroList();
    LiveList GetIdleAndUnLockedHeroList();  // nobody calls it
    LiveList GetHeroListByGroup(HeroGroup group, bool includeExperience = true);

    // ---- on trial ----
    const RefList<LimitHeroCardInfo>& GetAllLimitHeroCardInfos() const { return mTrialHeroes; }
    HeroCards GetCanUsedLimitHeroCardInfos(bool filterIdle) const;
    bool IsLimitTimedExperienceHero(const std::string& uuid) const { return bool(TrialHero(uuid)); }
    Ptr<LimitHeroCardInfo> ParseExperienceHero(const SFSObject& data);

    // ---- adding. Known uuids are skipped; new heroes are marked, and shown unless in a batch ----
    bool ParsePushInit(const SFSObject& data);  // they arrive over the next ten frames
    static Ref<HeroCardInfo> Parse2Hero(const SFSObject& data);
    void AddHero(Ptr<HeroCardInfo> hero, bool isNewGotHero, bool isBatchAdd);
    void AddHero(Ptr<HeroCardInfo> hero, const std::string& uuid, bool isNewGotHero, bool isBatchAdd);
    Ref<HeroCardInfo> AddHero(const SFSObject& data, bool isNewGotHero);
    HeroCards AddHeroArray(const SFSArray& array, bool isNewGotHero = true);  // shown together
    void PopupGotNewHeroes(const HeroCards& addList);

    // ---- changing and removing ----
    Ptr<HeroCardInfo> UpdateHeroInfo(const SFSObject& heroData);  // none when the hero isn't the player's
    void RefreshHero(Ptr<HeroCardInfo> item);                     // live lists check the hero again
    void OnKindChanged(HeroCardInfo& hero, int32_t oldSpecId);
    void Add2GuardArea(EnumHeroGuradArea area, int32_t stationIndex, const std::string& uuid);
    void RemoveFromGuardArea(const std::string& uuid);
    void RemoveFromOfficer(const std::string& uuid);
    void RemoveHero(const std::string& uuid) { RemoveMultipleHeros({uuid}); }
    void RemoveMultipleHeros(const std::vector<std::string>& uuids);
    void Clear();

    // ---- the marks of new heroes, which are kept on the device ----
    bool IsNewHero(const std::string& uuid) const { return mNewHeroes.contains(uuid); }
    void Add2NewHeroPool(const std::string& uuid);
    void RemoveFromNewHeroPool(const std::string& uuid);  // nobody calls it
    void ClearNewHeroPool();
    void SaveNewHeroPool2Local();

    // ---- bubbles and red points ----
    void TriggerCheckFlagJob();  // reads these marks, and checks both bubbles
    void CheckHeroGuardBubbleFlag();
    void CheckHeroOfficeBubbleFlag();
    bool CheckHaveHeroRankUpOrStarUp() const;  // nobody calls it

private:
    void OnUnloaded() override;
    void LoadOverFrames(std::vector<SFSObject> heroes, size_t totalFrame);
    bool InsertHero(Ptr<HeroCardInfo> hero, bool isNewGotHero);
    Ptr<HeroCardInfo> OwnHero(const std::string& uuid) const;
    Ptr<LimitHeroCardInfo> TrialHero(std::string_view uuid) const;
    LiveList MakeLiveList(Function<HeroCards> select, Order orderer);
    HeroCards HeroesOfGroup(HeroGroup group, bool includeExperience) const;
    void CheckBubbleFlags();
    void ReadNewHeroes();
    const std::string& NewHeroesKey();

    HeroCards mAllHeroes;
    std::unordered_map<std::string, Ref<HeroCardInfo>> mHeroesByUuid;
    std::unordered_map<int32_t, HeroCards> mHeroesByKind;
    RefList<LimitHeroCardInfo> mTrialHeroes;
    std::set<std::string> mNewHeroes;
    std::string mNewHeroesKey;  // kept for the time of unloading, when the player is gone
    bool mHasReadNewHeroes = false;
    SerialDisposable mLoading;
};

HeroListMgr& OwnHeroes();
