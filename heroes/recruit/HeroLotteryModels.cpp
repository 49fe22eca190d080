/*
 * Holds the rules for recruiting pools: a fixed table of their kinds, the account's counts and
 * free times, and the single pages with their heroes, pieces, rates and costs. Server data is read
 * in the Parse methods, which turn millisecond times into the seconds that Recruiting::Now is
 * compared with. A page is made from a table row, parsed once, and can then follow counts in the
 * account's model. The Generate methods and GetConsumeItem build new card and item objects from
 * the parsed ids on each call.
 */
#include "heroes/recruit/HeroLotteryModels.h"

#include "city/items/ItemSpec.h"
#include "config/types/ItemIds.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/stock/HeroStockCards.h"
#include "heroes/recruit/RecruitParts.h"

// The order of the rows matters: HeroLotteryHandler takes the first as the common pool and walks
// the rest by their PagesKey. One and Ten give the item and the number of it for a single draw and
// for ten. An item id of 0 is a gap that ParsePage fills from the event's data. An empty
// RequestFlag means that the request sends none.
std::span<const HeroPoolKind> HeroPoolKind::All() {
    using enum EnumHeroRecruitType;
    using enum Payment;
    // clang-format off
    static constexpr HeroPoolKind kinds[] = {
        {.Type = Common, .PagesKey = "", .RequestFlag = "", .RequestType = 2, .Pays = Everyday,
         .One = {ItemIds::RecruitingOrder, 1}, .Ten = {ItemIds::EliteRecruitingOrder, 1},
         .Title = "160055", .ConfirmOne = "160059", .ConfirmTen = "160060",  // "Everyday Recruiting", "Recruit once?", "Recruit ten times?"
         .Rule = "hero_recruit", .FaqId = 399,
         .Background = "recruit_bg1", .TitleBG = "recuit_common_title_bg", .PoolButtonBG = "recuit_common_pool_btn",
         .Bonus = GameEffect::NEW_WORLD_HERO_LOTTERY_PART_NUM},
        {.Type = Honor, .PagesKey = "star_hero", .RequestFlag = "isstar", .RequestType = 2, .Pays = Tickets,
         .One = {ItemIds::OrderOfHonour, 1}, .Ten = {ItemIds::GreatOrderOfHonour, 10},
         .Title = "packgifdes134", .ConfirmOne = "163769", .ConfirmTen = "163770",  // "Recruiting of Honour", "Recruit once...", "Recruit ten..."
         .Rule = "hero_honor_recruit_tip1", .FaqId = 518,
         .Background = "recruit_honor_bg", .TitleBG = "recuit_honor_title_bg", .PoolButtonBG = "recuit_honor_pool_btn",
         .Bonus = GameEffect::STAR_HERO_LOTTERY_PART_NUM},
        {.Type = Confidential, .PagesKey = "confidential_hero", .RequestFlag = "isConfidential", .RequestType = 3, .Pays = TenOnly,
         .One = {ItemIds::ConfidentialOrder, 1}, .Ten = {ItemIds::ConfidentialOrder, 1},
         .Title = "confidential_recruit", .ConfirmOne = "", .ConfirmTen = "confidential_recruit_desc",
         .Rule = "hero_confidential_recruit_tip1", .FaqId = 519,
         .Background = "recruit_confidential_bg", .TitleBG = "recruit_confidential_title_bg", .PoolButtonBG = "recruit_confidential_pool_btn",
         .Bonus = GameEffect::CONFIDENTIAL_HERO_LOTTERY_PART_NUM},
        {.Type = Christmas, .PagesKey = "christmas_hero", .RequestFlag = "ischristmas", .RequestType = 3, .Pays = TenOnly,
         .One = {ItemIds::ChristmasOrder, 1}, .Ten = {ItemIds::ChristmasOrder, 1},
         .Title = "christmas_recruit", .ConfirmOne = "", .ConfirmTen = "confidential_recruit_desc",
         .Rule = "", .FaqId = 0,
         .Background = "recruit_christmas_bg", .TitleBG = "recruit_confidential_title_bg", .PoolButtonBG = "recruit_confidential_pool_btn",
         .Bonus = GameEffect::None_Effect},
        {.Type = Guest, .PagesKey = "guest_hero", .RequestFlag = "isGuest", .RequestType = 3, .Pays = TenOnly,
         .One = {ItemIds::GuestsInvitation, 1}, .Ten = {ItemIds::GuestsInvitation, 1},
         .Title = "confidential_recruit", .ConfirmOne = "", .ConfirmTen = "confidential_recruit_desc",
         .Rule = "Guestlottery3", .FaqId = 0,  // "An invitation is good for..."
         .Background = "recruit_guest_bg", .TitleBG = "recruit_confidential_title_bg", .PoolButtonBG = "recruit_confidential_pool_btn",
         .Bonus = GameEffect::None_Effect},
        {.Type = Link, .PagesKey = "linkage_hero", .RequestFlag = "is_linkage", .RequestType = 4, .Pays = Tickets,
         .One = {0, 1}, .Ten = {0, 10},
         .Title = "link_recruit_2", .ConfirmOne = "link_recruit_7", .ConfirmTen = "link_recruit_7",  // "Allied Recruiting", "Recruit from this event's pool?"
         .Rule = "link_recruit_3", .FaqId = 600,  // "The allies on show..."
         .Background = "recruit_link_bg", .TitleBG = "recuit_link_title_bg", .PoolButtonBG = "recruit_confidential_pool_btn",
         .Bonus = GameEffect::LINKAGE_LOTTERY_PART_NUM},
        {.Type = Christmas2019, .PagesKey = "christmas2019_hero", .RequestFlag = "is_christmas2019", .RequestType = 4, .Pays = Tickets,
         .One = {0, 1}, .Ten = {0, 10},
         .Title = "anniversay_recruitment_1", .ConfirmOne = "link_recruit_7", .ConfirmTen = "link_recruit_7",  // "Anniversary Recruiting", "Recruit from this event's pool?"
         // The event's own settings name its picture and its rule, under these keys.
         .Rule = "anniversay_recruitment_4", .FaqId = 638,  // "The heroes on show..."
         .Background = "anniversay_recruitpage_poster", .TitleBG = "recuit_link_title_bg", .PoolButtonBG = "recruit_confidential_pool_btn",
         .Bonus = GameEffect::None_Effect},
    };
    // clang-format on
    return kinds;
}

// ---- the account ----

void HeroLotteryModel::ParseFrom(const SFSObject& data) {
    data.Read("hero_jp", HeroJp).Read("k1", LotteryHeroPro).Read("k2", LotteryHeroCount).Read("gaus", Gaus);
    // The server sends these two in milliseconds: 5,000 becomes second 5.
    FreeOneRefreshTime = data.EnsureGetLong("free_one") / 1000;
    FreeTenRefreshTime = data.EnsureGetLong("free_ten") / 1000;
    data.Read("d_ten_times", DailyTenLotteryTimes).Read("d_single_times", DailySingleLotteryTimes);
    data.Read("d_single_max", DailySingleMax).Read("d_ten_max", DailyTenMax);
    data.Read("ten_interval", TenInterval).Read("one_interval", OneInterval).Read("cd", Cd);
    data.Read("et_f", FirstTenEndTime);  // in seconds, unlike the pages' own
    data.Read("normal_lottery_times", NormalLotteryTimes).Read("normal_target_times", NormalTargetTimes);
    data.Read("herou_star_lottery_times", HonorLotteryTimes).Read("herou_star_target_times", HonorTargetTimes);
}

void HeroLotteryModel::ParseFromUserInfo(const SFSObject& data) {
    data.Read("lotteryFlag", LotteryFlag).Read("firstTenHeroId", FirstTenRecruitHeroItemKey);
    // The offer for the first ten draws stands only while the flag is exactly 1.
    IsFirstTenRecruit = data.EnsureGetInt("lotteryTenFlag") == 1;
}

void HeroLotteryModel::UpdateLotteryInfo(const SFSObject& data) {
    // A time that is missing from the reply leaves the old one in place, so a reply with only one
    // of them doesn't clear the other.
    if (const SFSValue time = data.GetData("free_one")) FreeOneRefreshTime = time.ToLong() / 1000;
    if (const SFSValue time = data.GetData("free_ten")) FreeTenRefreshTime = time.ToLong() / 1000;
    data.Take("herou_star_lottery_times", HonorLotteryTimes);  // UpdateLotteryTimes raises the other counts
}

bool HeroLotteryModel::CanFreeLottery(bool isTen) const { return Recruiting::Now() >= NextFreeTime(isTen); }

// Unused ten-draws count as ten single ones. With 20 singles and 5 tens allowed, 4 singles and 2
// tens used, 20 + 30 - 4 leaves 46. The result stops at 0, even if the used counts pass the
// limits.
int32_t HeroLotteryModel::GetSurplusCount() const {
    return std::max(DailySingleMax + (DailyTenMax - DailyTenLotteryTimes) * 10 - DailySingleLotteryTimes, 0);
}

// Reaches 0 one second before the end and goes below 0 after that: with the end at 1000, second
// 990 gives 9 and second 1000 gives -1.
int64_t HeroLotteryModel::GetHeroConfidentialRecruitLeftTime() const {
    return HeroConfidentialRecruitEndTime - 1 - Recruiting::Now();
}

// ---- a pool ----

void HeroActivityObj::ParsePool(const SFSObject& data) {
    // Adds to the pools without clearing them, so it must run only once, on a fresh page.
    for (const std::string& entry : data.EnsureGetUtfStringArray("pool")) {
        const int32_t id = TypeExtension::ToInt(entry);
        if (id == 0) continue;
        std::vector<int32_t>& pool = ItemSpec::IsLotteyHeroPiece(id) ? mPiecePool : mHeroPool;
        pool.push_back(id);
    }
    // An entry is an id and a rate with a bar between them; one without a bar is skipped. Rates of
    // 5 and then 3 for the same id leave 3 for a hero and 8 for a piece.
    for (const std::string& entry : data.EnsureGetUtfStringArray("pool_rate")) {
        const size_t bar = entry.find('|');
        if (bar == std::string::npos) continue;
        const int32_t id = TypeExtension::ToInt(entry.substr(0, bar));
        const int32_t rate = TypeExtension::ToInt(entry.substr(bar + 1));
        // If a hero is listed twice, the last rate counts; the rates of pieces are added up.
        mRates[id] = rate + (ItemSpec::IsLotteyHeroPiece(id) ? RateOf(id) : 0);
    }
}

void HeroActivityObj::ParsePage(const SFSObject& data) {
    ParsePool(data);
    data.Read("hl", mStarHeroes).Read("aid", StrAid).Read("faq_id", FaqId);
    SFSObject item;
    data.Take("item", item);
    item.Take("r_num", CurrentLotteryTimes).Take("a_num", TargetLotteryTimes);
    // An event uses one kind of ticket for both sorts of draw, so the same id goes to One and Ten.
    // Their counts stay as they were.
    if (Kind.IsOfEvent()) item.Take("item_id", One.ItemId).Take("item_id", Ten.ItemId);
    // These come in milliseconds, et_f included, though the account's field of the same name is in
    // seconds.
    StartTime = data.EnsureGetLong("st") / 1000;
    EndTime = data.EnsureGetLong("et") / 1000;
    StartTime_First = data.EnsureGetLong("st_f") / 1000;
    EndTime_First = data.EnsureGetLong("et_f") / 1000;
    if (const std::string tip = data.EnsureGetUtfString("tips"); !tip.empty()) strTipId = Lang::GetString(tip);
    IsTop = data.EnsureGetInt("top") == 1;
}

// Copies each new value into the page. The subscriptions are kept in mFollowing, so they belong to
// this page and not to the model.
void HeroActivityObj::Follow(ReactiveProperty<int32_t>& times, ReactiveProperty<int32_t>& target) {
    times.Subscribe({this, [this](int32_t value) { CurrentLotteryTimes = value; }}).AddTo(mFollowing);
    target.Subscribe({this, [this](int32_t value) { TargetLotteryTimes = value; }}).AddTo(mFollowing);
}

int32_t HeroActivityObj::RateOf(int32_t lotteryId) const {
    const auto found = mRates.find(lotteryId);
    return found == mRates.end() ? 0 : found->second;
}

// The lottery id carries kind, star and level together, and the card is made from these alone, not
// from a hero the player owns.
Ref<HeroCardInfo> HeroActivityObj::CreateHeroCardInfo(int32_t heroLotteryId) {
    const auto hero =
        Make<HeroCardInfo>(HeroSpec::GetHeroSpecIdByLotteryId(heroLotteryId), EnumHeroDataSource::HandBook);
    hero->SetStar(HeroSpec::GetHeroStarByLongId(heroLotteryId));
    hero->SetLevel(HeroSpec::GetHeroLevelByLongId(heroLotteryId));
    return hero;
}

// Gives each kind once. The pool is read before the star heroes, so a kind in both appears with
// the star and level from the pool; star heroes missing there follow at the end.
HeroCards HeroActivityObj::GeneraterLotteryHeroPool() const {
    HeroCards heroes;
    std::set<int32_t> kinds;
    for (const std::vector<int32_t>* ids : {&mHeroPool, &mStarHeroes})
        for (int32_t id : *ids)
            if (kinds.insert(HeroSpec::GetHeroSpecIdByLotteryId(id)).second) heroes.push_back(CreateHeroCardInfo(id));
    return heroes;
}

RefList<HeroPieceCardInfo> HeroActivityObj::GenerateLotteryHeroPiecePool() const {
    RefList<HeroPieceCardInfo> pieces;
    // Splits the id into its last two digits and the rest: 12345 gives 123 and 45.
    for (int32_t id : mPiecePool) pieces.push_back(Make<HeroPieceCardInfo>("", id / 100, id % 100));
    return pieces;
}

// Unlike GeneraterLotteryHeroPool, this keeps repeated kinds.
HeroCards HeroActivityObj::GenerateStarHeroPool() const {
    HeroCards heroes;
    for (int32_t id : mStarHeroes) heroes.push_back(CreateHeroCardInfo(id));
    return heroes;
}

// Names the item and number that a draw costs, without making sure that the player has enough.
// With the switch on, a ten-draw of honour takes 1 GreatOrderOfHonour if he has one, else 10
// OrderOfHonour. Kinds with the same item for both draws skip this choice and take Ten as it
// stands.
Ref<ItemInfo> HeroActivityObj::GetConsumeItem(bool isTen) const {
    HeroPoolKind::Cost cost = isTen ? Ten : One;
    if (isTen && One.ItemId != Ten.ItemId && Recruiting::Switches().HeroLowItemLotterySwitch) {
        // Ten.Count doesn't count here: a ten-draw takes one of its own tickets, or ten single ones. Without
        // the switch it does: then one of honour takes ten of its own.
        const bool hasTenCard = Bag().IsEnoughItemCount(Ten.ItemId, One.Count);
        cost = {hasTenCard ? Ten.ItemId : One.ItemId, One.Count * (hasTenCard ? 1 : 10)};
    }
    return Make<ItemInfo>(cost.ItemId, cost.Count);
}
