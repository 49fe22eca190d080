/*
 * Carries out the growth of heroes: raising level, star and rank, composing heroes from pieces,
 * and recycling them. Each handler first checks or suggests what to spend, then sends a command.
 * The level, star, rank and recycling requests go through SendGrowth, whose reply updates heroes,
 * stock, resources and rewards before the caller's callback hears of success. Composing has its
 * own reply, which adds the heroes and takes the pieces. The recycling rate is kept here between
 * its request and those who read it.
 */
#include "heroes/core/growth/HeroGrowthHandlers.h"

#include <ranges>

#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceModel.h"
#include "city/rewards/RewardController.h"
#include "engine/core/Slot.h"
#include "engine/core/Sort.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/rules/HeroDynamicConfig.h"
#include "heroes/core/rules/HeroRankSpec.h"
#include "heroes/core/rules/HeroSortHelper.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/stock/HeroMaterialMgr.h"
#include "heroes/core/stock/HeroPieceMgr.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/PackOffers.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace {

using StockKind = HeroMaterialConfig::EnumMaterialType;
using MaterialCounts = OrderedMap<std::string, int64_t>;

// Filled by GetDonateHeroEmblemNum and read through GetRecycleRate; until that reply it has its
// initial values.
Slot<HeroDonateHandler::RecycleRate> recycleRate;

HeroMaterialMgr& OwnMaterials() { return HeroSources::Heroes().HeroMaterialManager; }
HeroPieceMgr& OwnPieces() { return HeroSources::Heroes().HeroPieceManager; }

// All these replies tell of heroes and their stock under the same keys.
void ApplyGrowthReply(const SFSObject& reply) {
    // Each part is applied only if the reply has it, so one function serves all these requests.
    if (const SFSObject hero = reply.GetSFSObject("hero")) OwnHeroes().UpdateHeroInfo(hero);
    // Heroes that were spent as material, or recycled, leave the player's list here.
    if (const auto usedUpHeroes = reply.EnsureGetUtfStringArray("heroids"); !usedUpHeroes.empty())
        OwnHeroes().RemoveMultipleHeros(usedUpHeroes);
    for (const char* cards : {"h_exp_l", "h_rank_l"}) OwnMaterials().UpdateCardList(reply.GetSFSArray(cards));
    // Stacks are told by piece id but kept by hero, hence the translation. The count replaces the
    // old one and isn't added to it; a stack without a record is skipped.
    for (const SFSObject& stack : reply.GetSFSArray("pieces").Objects())
        if (const auto pieces = OwnPieces().GetHeroPieceData(HeroSpec::GetHeroSpecIdByPieceId(stack.EnsureGetInt("i"))))
            pieces->Count.SetValue(stack.EnsureGetInt("c"));
    if (const SFSObject resources = reply.GetSFSObject("userResource"))
        Resources().SyncResourceFromSfsObject(resources);
    if (const SFSArray rewards = reply.GetSFSArray("reward"))
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(rewards, EnumRewardAlertType::ShowRewardList);
    // Opens a view of its own, apart from the list that the rewards above bring up.
    if (const SFSArray returned = reply.GetSFSArray("a_s_f")) ShowReturnedItems(returned);
}

// `takeCosts` comes before the reply is applied: an amount that the reply tells is what is left.
void SendGrowth(Command command, const Callback<bool>& whenDone, const Callback<>& takeCosts = nullptr) {
    command.OnError(ToastErrorThen(whenDone)).Waiting().Send(HeroSources::Booking([=](const SFSObject& reply) {
        // Say he has 10, the cost is 4, and the reply tells 6. Taken first, the stock goes to 6
        // and stays 6; taken afterwards, it would end at 2.
        takeCosts();
        ApplyGrowthReply(reply);
        whenDone(true);
    }));
}

void TellOfNoChoice() { ToastOf("heroRankUpdate_noMaterials"); }

}  // namespace

// Books the rewards without the usual alert, because the view opened here shows them.
void ShowReturnedItems(const SFSArray& rewards, Callback<> onConfirm) {
    const ItemPresenterInfoList items =
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(rewards, EnumRewardAlertType::None);
    // "Returned to you"
    const auto view =
        ActivityCommonRewardView::Open(Lang::GetString("awake_23"), "", EnumActivityRewardViewSize::Small, items);
    view->SetBottomBtnStyle(ButtonStyleEnum::LargeButtonNormalBlue);
    view->ShowBottomBtn(Lang::GetString("confirm"), std::move(onConfirm));
}

// ---- level ----

ItemPresenterInfoList HeroUpgradeHandler::GetExpCardList_UpLv(const HeroCardInfo& hero, bool isQuickSelect) {
    const auto suits = [&](const HeroExpCardInfo& card) {
        // The cards that lift a hero to a given level are for choosing by hand: they are left out
        // of the quick choice and of the tutorial, and also once the hero has reached that level.
        if (card.IsSuperCard())
            return !isQuickSelect && !GuideProvider::IsInNewer() &&
                   hero.Level() < HeroExpCardInfo::GetUpgrade2LvBySuperExpCard(card.Id);
        // An exclusive card suits heroes of exactly its star, a normal one suits every hero.
        return card.IsNormal() || card.Exclusive_Hero_star == hero.Star();
    };
    ItemPresenterInfoList cards;
    // The order of the kinds is the order in the list: super cards, exclusive ones, then normal
    // ones.
    for (StockKind kind : {StockKind::Type_SuperHeroExp, StockKind::Type_ExclusiveHeroExp, StockKind::Type_HeroExp})
        for (const Ref<AbsHeroMaterialCardInfo>& card : OwnMaterials().GetMaterialList(kind))
            if (suits(*Cast<HeroExpCardInfo>(card))) cards.push_back(card);
    return cards;
}

// The largest cards that fit, then the smallest ones for the rest.
HeroCardCounts HeroUpgradeHandler::QuickSelectedExpCardList_UpLv(const HeroCardInfo& hero) {
    RefList<HeroExpCardInfo> cards;
    // Draws on the normal cards alone, and leaves out those that are worth nothing to this hero.
    // The two passes below rely on the stock listing smaller cards before larger ones, as nothing
    // is sorted here.
    for (const Ref<AbsHeroMaterialCardInfo>& each : OwnMaterials().GetMaterialList(StockKind::Type_HeroExp))
        if (const auto card = Cast<HeroExpCardInfo>(each); card->GetExpValue(hero, 1) > 0) cards.push_back(card);

    HeroCardCounts chosen;
    int64_t need = hero.GetNeedExpToMaxLevel();
    const auto choose = [&](const HeroExpCardInfo& card, bool mayExceed) {
        // The second pass meets the same cards again, so those already chosen must not count as
        // left.
        const int64_t exp = card.GetExpValue(hero, 1), left = card.Count.Value() - chosen.Get(card.Id);
        const int64_t added = HeroSpec::CardsToFill(need, exp, left, mayExceed);
        if (added == 0) return;
        chosen[card.Id] += static_cast<int32_t>(added);
        need -= added * exp;
    };
    // Say 2350 are needed, with three cards of 1000 and five of 100. The first pass chooses two
    // and three of them, which leaves 50. The second begins with the small cards and adds one more
    // of 100, going over by 50.
    for (const Ref<HeroExpCardInfo>& card : cards | std::views::reverse) choose(*card, /*mayExceed=*/false);
    for (const Ref<HeroExpCardInfo>& card : cards) choose(*card, /*mayExceed=*/true);
    return chosen;
}

void HeroUpgradeHandler::DoUpgradeHeroLevel(const std::string& heroUuid, const HeroCardCounts& expCards,
                                            Callback<bool> onUpgradeResponse) {
    // Ends with a toast alone; nothing is sent and the callback isn't called.
    if (expCards.IsEmpty()) return TellOfNoChoice();
    SendGrowth(HeroUpgradeCommand(heroUuid, expCards), onUpgradeResponse);
}

// ---- star ----

namespace HeroUpgradeStarHandler {
namespace {

// How a star is paid for when lower materials stand in for those that are lacking.
struct Composing {
    MaterialCounts direct, lacking;  // of the star's own materials: what he has, and what he lacks
    MaterialCounts substitutes;

    // Takes as many as he has left, and returns how many are still missing.
    int64_t Take(MaterialCounts& into, const std::string& key, int64_t wanted) {
        // A material may be needed for the star itself and also stand in for a higher one, so both
        // uses count against the same stock. With 5 in stock and 3 taken directly, a wish for 4
        // gets 2 and returns 2.
        const int64_t left = OwnMaterials().GetMaterialCount(key) - direct.Get(key) - substitutes.Get(key);
        const int64_t count = std::min(wanted, left);
        // Keeps entries of 0 out of the map, which would otherwise turn up in the text shown to
        // the player.
        if (count > 0) into[key] += count;
        return wanted - count;
    }

    // False if his lower materials don't suffice.
    bool Substitute(std::string key, int64_t missing) {
        // Goes down one grade at a time. If 2 are missing at a rate of 3, 6 of the next lower
        // grade are wanted; if he has 4 of those, the 2 still missing become 6 of the grade below,
        // should its rate be 3 too.
        while (missing > 0) {
            key = HeroMaterialConfig::Find(key).Lower;
            const int32_t rate = OwnMaterials().GetComposeRate(key);
            // There is no lower grade to compose from, so the chain ends with something still
            // missing.
            if (rate <= 0) return false;
            missing = Take(substitutes, key, missing * rate);
        }
        return true;
    }
};

std::optional<Composing> TryGetAutoCompose2UpStar(const ItemPresenterInfoList& needs) {
    Composing plan;
    for (const Ref<ItemPresenterInfo>& need : needs) {
        const auto material = Cast<HeroMaterialCardInfo>(need);
        // Other items can't be composed. They are passed over here, and the caller must check them
        // separately.
        if (!material) continue;
        plan.direct[material->IdKey] += 0;  // the request names each material of the star, also one that he lacks
        const int64_t missing = plan.Take(plan.direct, material->IdKey, need->Count.Value());
        if (missing != 0) plan.lacking[material->IdKey] += missing;
    }
    // Starts only after every need has taken its direct share. Otherwise a material that the star
    // itself needs could be used up as a substitute for another one.
    for (const auto& [key, missing] : plan.lacking)
        if (!plan.Substitute(key, missing)) return {};
    return plan;
}

std::string GetLackMaterialDesc(const MaterialCounts& counts) {
    std::string text;
    // Gives for example "A x 3;B x 2", the separator standing before each entry but the first.
    for (const auto& [key, count] : counts)
        text += Format("{0}{1} x {2}", text.empty() ? "" : ";", Lang::GetString(key), count);
    return text;
}

void TakeFromStock(ItemPresenterInfo& cost) {
    // Materials are kept by key in the hero stock, all else by id in the bag; either way the
    // negative count lowers what he has.
    if (const auto material = Cast<HeroMaterialCardInfo>(&cost))
        OwnMaterials().AddCount2MaterialCard(material->IdKey, -cost.Count.Value());
    else
        Bag().AddItemCount(cost.Id, -cost.Count.Value());
}

void OnConfirmUpgrade(const std::string& heroUuid, const ItemPresenterInfoList& costs, const Callback<bool>& whenDone) {
    // The same list goes into the request and, when the reply comes, out of the stock, so the two
    // can't differ.
    SendGrowth(HeroStarUpgradeCommand(heroUuid, costs), whenDone, [costs] {
        for (const Ref<ItemPresenterInfo>& cost : costs) TakeFromStock(*cost);
        OwnHeroes().CheckHeroOfficeBubbleFlag();  // a star changes nothing, but the seats may be filled by now
    });
}

void OfferComposing(const std::string& heroUuid, const ItemPresenterInfoList& needs, const Composing& plan,
                    const Callback<bool>& whenDone) {
    // Joins both uses of a material into one cost: 3 taken directly and 6 as substitutes make 9.
    // The entries of 0 in the direct part stay in.
    MaterialCounts spent = plan.substitutes;
    for (const auto& [key, count] : plan.direct) spent[key] += count;
    ItemPresenterInfoList costs;
    // New cards carry these counts, so that those in needs keep the star's own numbers.
    for (const auto& [key, count] : spent) costs.emplace_back(Make<HeroMaterialCardInfo>(key))->Count.SetValue(count);
    // What isn't a material is paid as the star asks.
    for (const Ref<ItemPresenterInfo>& need : needs)
        if (!Cast<HeroMaterialCardInfo>(need)) costs.push_back(need);
    // "{0} will make {1}."
    const std::string trade = Lang::GetString("compose_star_material_desc2", GetLackMaterialDesc(plan.substitutes),
                                              GetLackMaterialDesc(plan.lacking));
    // "Some materials are lacking, but can be made: {0}"
    UIManager::CreateConfirmAlert(Lang::GetString("compose_star_material_desc1", trade),
                                  {&HeroSources::Heroes(), [=] { OnConfirmUpgrade(heroUuid, costs, whenDone); }});
}

// Puts a single need to the same test as the whole list, so the two agree on what is enough.
bool IsLacking(const Ref<ItemPresenterInfo>& need) { return !HeroStarSpec::IsMaterialEnough({need}); }

// Leads to the packs with the items of this star, also those that he has.
void OfferPacksWithItems(const ItemPresenterInfoList& needs) {
    std::vector<int32_t> itemIds;
    for (const Ref<ItemPresenterInfo>& need : needs)
        if (!Cast<HeroMaterialCardInfo>(need)) itemIds.push_back(need->Id);
    const auto firstLacking = std::ranges::find_if(needs, &IsLacking);  // there is one, or he could pay
    // The text names the first thing that is lacking, while the shop gets all the item ids.
    UIManager::CreateConfirmAlert(Lang::GetString(Lang::TooFewOfThese, (*firstLacking)->Name()), [itemIds] {
        if (const Ptr<IAPSystem> shop = Systems().IAP())
            shop->ShowPackageListView(EnumIAPItemType::TriggerIapType10, itemIds);
    });
}

void OfferPacksWithMaterials(const ItemPresenterInfoList& needs) {
    std::vector<int32_t> lackingIds;
    // Here only what is lacking leads to packs, unlike in the offer for items.
    for (const Ref<ItemPresenterInfo>& need : needs)
        if (IsLacking(need)) lackingIds.push_back(need->Id);
    // "You don't have enough materials. See the packs that hold them?"
    UIManager::CreateConfirmAlert(Lang::GetString(165100), [lackingIds] {
        if (const Ptr<IAPSystem> shop = Systems().IAP())
            shop->ShowPackageListView(lackingIds, Lang::GetString(Lang::Packs));
    });
}

void OfferPacks(const ItemPresenterInfoList& needs, const HeroStarSpec::Sufficiency& has) {
    // Comes after payment has failed. If the items suffice, the materials must be what is lacking;
    // if both are, the items go first.
    if (!PackOffers::AreOffered())
        ToastOf(Lang::CantBeHad);
    else if (has.IsItemEnough)
        OfferPacksWithMaterials(needs);
    else
        OfferPacksWithItems(needs);
}

}  // namespace

bool CanUpgradeStar(const HeroCardInfo& hero) {
    const int32_t level = hero.Config.GetNeedLevelWithNextStar();
    const bool isFull = hero.Star() >= hero.GetMaxStar();
    if (!isFull && hero.Level() >= level) return true;
    // A hero with all his stars is told just that, even if his level is also too low.
    UIManager::CreateToast(isFull ? Lang::GetString("evolution_full") : Lang::GetString("hero_level_need", level));
    return false;
}

void DoUpgradeHeroStar(const HeroCardInfo& hero, Callback<bool> onUpgradeResponse) {
    // The player has already been told the reason by a toast.
    if (!CanUpgradeStar(hero)) return;
    const ItemPresenterInfoList needs = hero.Config.GetNeedItemForUpgradeStar();
    const HeroStarSpec::Sufficiency has = HeroStarSpec::IsMaterialEnough(needs);
    if (has) return OnConfirmUpgrade(hero.UUID, needs, onUpgradeResponse);
    // Composing makes materials but no other items, so a plan is of use only if the items suffice.
    // The request then waits for his confirmation.
    if (const auto plan = TryGetAutoCompose2UpStar(needs); plan && has.IsItemEnough)
        return OfferComposing(hero.UUID, needs, *plan, onUpgradeResponse);
    OfferPacks(needs, has);
    onUpgradeResponse(false);
}

}  // namespace HeroUpgradeStarHandler

// ---- rank ----

namespace HeroUpgradeRankHandler {

namespace {

int32_t ExpOfStagesThrough(const HeroCardInfo& hero, int32_t lastStage) {
    int32_t sum = 0;
    // Begins at the first stage of the current rank level, as if the hero had no experience in it,
    // and includes lastStage. If lastStage lies before that, the sum is 0.
    for (int32_t stage = HeroRankSpec::RankLevel2RankStage(hero.RankLevel(), 0); stage <= lastStage; ++stage)
        sum += HeroRankSpec::GetUpgradeRankStageNeedExp(stage);
    return sum;
}

}  // namespace

int32_t GetNeedExp_MaxRank(const HeroCardInfo& hero) {
    // The last step starts from the stage before the highest. Rank experience counts from the
    // start of the rank level, as does the sum, so all of it is subtracted: if the stages left
    // need 10, 20 and 30 and he has 15, 45 remain.
    return ExpOfStagesThrough(hero, HeroConst::MaxRankStage - 1) - hero.RankExp();
}

int32_t GetNeedExp_NextRank(const HeroCardInfo& hero, int32_t addRankExp) {
    // Unlike the function above, this doesn't subtract what he has: it is the mark at which the
    // stage ends that he would be in with the addition. If stages need 10 and 20 and he would
    // stand in the second, it is 30.
    return ExpOfStagesThrough(hero, HeroRankSpec::RankLevel2RankStage(hero.RankLevel(), hero.RankExp() + addRankExp));
}

ItemPresenterInfoList GetUpgradeRankMaterialList(const HeroCardInfo& hero) {
    ItemPresenterInfoList materials;
    // Heroes for whom IsKelCustom holds get no rank cards, but the heroes and pieces below are
    // still listed for them.
    for (const Ref<AbsHeroMaterialCardInfo>& card : OwnMaterials().GetMaterialList(StockKind::Type_HeroRankExp))
        if (!hero.IsKelCustom() && card->Count.Value() > 0) materials.push_back(card);
    for (const Ref<HeroCardInfo>& related : OwnHeroes().GetRelatedHeroList(hero)) materials.push_back(related);
    // Pieces of related heroes count as material too, listed last and only where he has some.
    for (int32_t specId : HeroDynamicConfig::GetRelativeHeroSet(hero.Id))
        if (OwnPieces().HasPiece(specId)) materials.push_back(OwnPieces().GetHeroPieceData(specId));
    return materials;
}

void DoUpgradeHeroRank(const HeroCardInfo& hero, const HeroCardCounts& rankCards,
                       const std::vector<std::string>& heroUuids, const HeroCardCounts& pieces,
                       Callback<bool> onUpgradeResponse) {
    // Any one of the three kinds is enough to go on.
    if (rankCards.IsEmpty() && heroUuids.empty() && pieces.IsEmpty()) return TellOfNoChoice();
    // Of the three kinds, only the pieces are compared with the stock here. One stack that is too
    // small stops the whole request.
    for (const auto& [pieceId, count] : pieces)
        if (OwnPieces().GetHeroPieceCount(HeroSpec::GetHeroSpecIdByPieceId(pieceId)) < count)
            return ToastOf("airplane_equippart_notenough");  // "You don't have enough materials for this."
    SendGrowth(HeroRankUpgradeCommand(hero.UUID, rankCards, heroUuids, pieces), onUpgradeResponse);
}

}  // namespace HeroUpgradeRankHandler

// ---- composing ----

namespace HeroComposeHandler {

namespace {

// What must be remembered from the request until its reply.
struct Composition {
    int32_t heroSpecId, pieceCount;
    bool isShownInOneList;
    Response onResponse;
};

void OnComposed(const Composition& composition, const SFSObject& reply) {
    // Where the heroes are shown together in one list, the popup for each is held back while they
    // are added. The flag is reset right after, or later heroes would get no popup either.
    OwnHeroes().DisableOncePopupNewHero = composition.isShownInOneList;
    const HeroCards heroes = OwnHeroes().AddHeroArray(reply.GetSFSArray("heroList"));
    OwnHeroes().DisableOncePopupNewHero = false;
    // A reply without heroes counts as a failure, and the pieces stay.
    if (heroes.empty()) return composition.onResponse(false, nullptr);
    // Taken once for the whole request, so pieceCount must be the total: for three heroes at 10
    // pieces each, 30.
    OwnPieces().AddPieceCount(composition.heroSpecId, -composition.pieceCount);
    // However many heroes were composed, the caller gets the first; the full list is shown
    // afterwards.
    composition.onResponse(true, heroes.front());
    if (composition.isShownInOneList) UIManager::CreateGetRewardListAlert({heroes.begin(), heroes.end()});
}

void Compose(Command command, const Composition& composition) {
    // Errors reach the caller in the same form as an empty reply: false, and no hero.
    command.OnError(ToastErrorThen([composition](bool) { composition.onResponse(false, nullptr); }))
        .Waiting()
        .Send(HeroSources::Booking([composition](const SFSObject& reply) { OnComposed(composition, reply); }));
}

}  // namespace

void DoComposeHero(const std::string& pieceUuid, int32_t needPieceCount, int32_t heroSpecId, Response onResponse) {
    Compose(HeroComposeCommand(pieceUuid, 1), {heroSpecId, needPieceCount, /*isShownInOneList=*/false, onResponse});
}

void DoComposeMultiHero(const std::string& pieceUuid, int32_t consumePieceCount, int32_t heroSpecId,
                        int32_t composeCount, Response onResponse) {
    Compose(HeroComposeCommand(pieceUuid, composeCount),
            {heroSpecId, consumePieceCount, /*isShownInOneList=*/true, onResponse});
}

}  // namespace HeroComposeHandler

// ---- recycling ----

namespace HeroDonateHandler {

const RecycleRate& GetRecycleRate() { return *recycleRate; }

void GetDonateHeroEmblemNum(Callback<> onKnown) {
    // On an error onKnown isn't called, so those waiting for it go on with the rate they have.
    HeroDonateViewCmd().OnError(ToastErrorThen(nullptr)).Send(HeroSources::Booking([onKnown](const SFSObject& reply) {
        reply.Take("min", recycleRate->Min).Take("max", recycleRate->Max);
        onKnown();
    }));
}

HeroCards GetDonateHeroList() {
    // A list of its own, so removing the busy heroes leaves the player's list alone.
    HeroCards idle = OwnHeroes().GetAllHero();
    std::erase_if(idle, [](const Ref<HeroCardInfo>& hero) { return !hero->IsIdle(); });
    SortBy(idle, SortHero);
    return idle;
}

int32_t SortHero(const Ref<HeroCardInfo>& hero1, const Ref<HeroCardInfo>& hero2) {
    // The two heroes are passed in reverse, which turns higher first into lower first, so the
    // least valuable heroes lead the list. Highest possible star decides before star and level;
    // the id settles ties.
    return HeroSortHelper::HigherFirst(hero2, hero1, [](const HeroCardInfo& hero) {
        // With -1, heroes of unknown type come before all others.
        if (hero.Config.Type() == EnumHeroAttrType::Unknown) return std::tuple(-1, 0, 0, 0);
        return std::tuple(hero.GetMaxStar(), hero.Star(), hero.Level(), hero.Id);
    });
}

int32_t GotRankCardPoint_Recyle(const std::vector<std::string>& uuids) {
    constexpr int32_t maxStarWithoutPoints = 3;  // as on the game server
    // One point for each hero that counts, whatever his present star: possible stars of 3, 4 and 5
    // give 2 points. An id that isn't among the player's heroes gives none.
    return static_cast<int32_t>(std::ranges::count_if(uuids, [](const std::string& uuid) {
        const Ptr<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(uuid);
        return hero && hero->GetMaxStar() > maxStarWithoutPoints;
    }));
}

void DoDonateHero(const std::vector<std::string>& uuids, Callback<bool> onDonateResponse) {
    // With no heroes chosen, nothing is sent and the callback isn't called.
    if (!uuids.empty()) SendGrowth(HeroDonateCmd(uuids), onDonateResponse);
}

}  // namespace HeroDonateHandler
