#pragma once
// What isn't about single heroes: the room for them, the handbook, the constants of their power, talents and locks.

#include <map>
#include <set>

#include "app/KelBaseSystem.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/rules/HeroPowerSpec.h"

class HeroSystem;

// How many heroes the player may hold.
class HeroBagData {
public:
    Subject<int32_t> SubjectHeroSpace;
    ReactiveProperty<int32_t> HeroSpaceBuyMax;                 // the most that buying reaches
    int32_t HeroSpaceBuyNumber = 0, HeroSpaceBuyCostGold = 0;  // of one purchase

    void ParseHeroBagData(const SFSObject& data);
    int32_t HeroSpace() const;  // with effects
    int32_t BaseHeroSpace() const { return mHeroSpace; }
    bool CanBuySpace() const { return HeroSpace() + HeroSpaceBuyNumber <= HeroSpaceBuyMax.Value(); }
    void SetBaseHeroSpace(int32_t space);

private:
    int32_t mHeroSpace = 0;
};

class HeroDataHandler : public KelSystemController<HeroSystem> {
public:
    using KelSystemController::KelSystemController;

    HeroBagData BagData;
    HeroPowerConstant PowerConstant;
    Subject<> UpdateHeroListObserver;  // lists must show their heroes anew

    void ParsePushInit(const SFSObject& data);
    void NotifyUpdateHeroList() { UpdateHeroListObserver.OnNext(); }

    bool IsInHandBook(int32_t specId) const;
    std::map<HeroGroup, HeroCards> GetHeroHandBookList() const;  // new cards

    static const std::vector<int32_t>& GetSlotScienceIds(EnumHeroGuradArea area);  // in the order of its posts
    static int32_t GetUnlockSlotNeedScienceId(EnumHeroGuradArea area);             // -1 when all are open

    void SetFiveStarHeroSwitch(std::string_view setting);  // "0:2001|2002": no fifth star for these; "1:...": all can
    bool CanShowFiveStarHero(int32_t specId) const { return !mWithoutFifthStar.contains(specId); }

    void BuyHeroSpace(Callback<bool> onBuyResponse);
    void SendHeroTalentInfoCommand();
    void SendHeroTalentActiveCommand(int32_t heroSpecId, Callback<> onDone);
    void SendUserHeroConsumeLockCommand(const std::string& uid, Callback<bool> onDone);  // toggles; true: now locked

private:
    void ParseHeroHandBook(const SFSObject& data);
    void OnTalentUsed(const SFSObject& reply);

    std::vector<int32_t> mHandbookIds;
    std::set<int32_t> mWithoutFifthStar;  // heroes who can't get the fifth star
};
