#pragma once
// The player's account with the heroes' lotteries, and their pools. Times are seconds of the world.

#include <map>
#include <span>

#include "config/types/GameEffect.h"
#include "engine/reactive/ReactiveProperty.h"
#include "heroes/core/HeroDefines.h"
#include "net/data/SFSObject.h"

class HeroPieceCardInfo;
class ItemInfo;

enum class EnumHeroRecruitType { Common, Honor, Confidential, Christmas, Guest, Link, Christmas2019 };

// What is alike in all pools of a type.
struct HeroPoolKind {
    // Everyday: also free, or for gold. Tickets: for items. TenOnly: one item is a draw of ten.
    enum class Payment { Everyday, Tickets, TenOnly };
    struct Cost {
        int32_t ItemId;  // 0: the server names one
        int32_t Count;
    };

    EnumHeroRecruitType Type;
    const char* PagesKey;     // its pages in the server's data
    const char* RequestFlag;  // tells the server that a draw is of this type; the common one has none
    int32_t RequestType;      // "type" of a draw; only the server knows what it means
    Payment Pays;
    Cost One, Ten;  // GetConsumeItem says when a draw of ten is paid with the items of single ones
    const char *Title, *ConfirmOne, *ConfirmTen, *Rule;  // keys of texts
    int32_t FaqId;
    const char *Background, *TitleBG, *PoolButtonBG;
    GameEffect Bonus;  // more pieces in each draw. Live servers may grant and count it; ours does neither

    bool IsOfEvent() const { return One.ItemId == 0; }  // with an item, a counter and a time of its own
    static std::span<const HeroPoolKind> All();         // in the order in which their pages stand
};

class HeroLotteryModel {
public:
    // ---- nothing reads these ----
    std::string HeroJp, LotteryHeroPro, LotteryHeroCount, Gaus;
    int32_t Cd = 0, LotteryFlag = 0;
    bool HeroRecruitBubbleShowFlag = true;
    // ---- draws of today, free ones, and prices ----
    int32_t DailySingleLotteryTimes = 0, DailyTenLotteryTimes = 0, DailySingleMax = 0, DailyTenMax = 0;
    // Refresh times: of his last free draws. The next ones come an interval later.
    int64_t FreeOneRefreshTime = 0, OneInterval = 0, FreeTenRefreshTime = 0, TenInterval = 0;
    int32_t OnceGoldCoinNum = 0, TenGoldCoinNum = 0;
    // Draws towards the hero that is guaranteed.
    ReactiveProperty<int32_t> NormalLotteryTimes, NormalTargetTimes, HonorLotteryTimes, HonorTargetTimes,
        ConfidentialLotteryTimes, ConfidentialTargetTimes;

    // ---- the offer of the first ten, which live servers may make and ours doesn't, and the confidential one ----
    int64_t FirstTenEndTime = 0;
    bool IsFirstTenRecruit = false;
    std::string FirstTenRecruitHeroItemKey;      // of these ten; once it is set, the offer is over
    bool HeroConfidentialRecruitSwitch = false;  // a pool with a guest is open
    int64_t HeroConfidentialRecruitEndTime = 0;  // of the pool with a guest; only the time left below uses it

    void ParseFrom(const SFSObject& data);
    void ParseConfigFrom(const SFSObject& data) { data.Read("g", OnceGoldCoinNum).Read("g10", TenGoldCoinNum); }
    void ParseFromUserInfo(const SFSObject& data);
    void UpdateLotteryInfo(const SFSObject& data);  // keys that it lacks stay as they are

    int64_t NextFreeTime(bool isTen) const {
        return isTen ? FreeTenRefreshTime + TenInterval : FreeOneRefreshTime + OneInterval;
    }
    bool CanFreeLottery(bool isTen) const;
    bool CanFreeLotteryOne() const { return CanFreeLottery(/*isTen=*/false); }
    bool CanFreeLotteryTen() const { return CanFreeLottery(/*isTen=*/true); }
    // ---- nobody calls these ----
    int32_t GetSurplusCount() const;  // today, in single draws
    int64_t GetHeroConfidentialRecruitLeftTime() const;
};

// One pool. It names its prizes by lottery ids: a hero's long id, or a piece's id * 100 + how many.
class HeroActivityObj : public Counted {
public:
    explicit HeroActivityObj(const HeroPoolKind& kind) : Kind(kind), One(kind.One), Ten(kind.Ten) {}

    const HeroPoolKind& Kind;
    HeroPoolKind::Cost One, Ten;
    int64_t StartTime = 0, EndTime = 0;
    int64_t StartTime_First = 0, EndTime_First = 0;  // of an offer for first draws
    std::string StrAid;                              // its id on the server
    std::string strTipId;                            // a text, not its id
    int32_t CurrentLotteryTimes = 0, TargetLotteryTimes = 0, FaqId = 0;
    bool IsTop = false;

    void ParsePool(const SFSObject& data);  // its prizes and their rates
    void ParsePage(const SFSObject& data);  // also its times and texts; the common pool has none
    void Follow(ReactiveProperty<int32_t>& times, ReactiveProperty<int32_t>& target);

    bool Is(EnumHeroRecruitType type) const { return Kind.Type == type; }
    const std::vector<int32_t>& GetStarHeroList() const { return mStarHeroes; }
    int32_t RateOf(int32_t lotteryId) const;  // thousandths of a percent
    static Ref<HeroCardInfo> CreateHeroCardInfo(int32_t heroLotteryId);
    HeroCards GeneraterLotteryHeroPool() const;  // one of each kind, with those that it features
    RefList<HeroPieceCardInfo> GenerateLotteryHeroPiecePool() const;
    HeroCards GenerateStarHeroPool() const;

    // The price of a draw, both for its button and for the payment.
    Ref<ItemInfo> GetConsumeItem(bool isTen) const;

private:
    std::vector<int32_t> mStarHeroes, mHeroPool, mPiecePool;
    std::map<int32_t, int32_t> mRates;
    DisposableGroup mFollowing;
};
