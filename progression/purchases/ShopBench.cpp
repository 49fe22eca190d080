// A push of 2,000 packs, read and filed: at most three times a bare read of the same keys into a vector.

#include "app/KelSystemManager.h"
#include "engine/Engine.h"
#include "engine/test/Beside.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"

namespace {

constexpr int32_t packs = 2'000;

// As the server sends them: most of what a pack can have, and its contents as text.
SFSArray PushedPacks() {
    SFSArray pushed;
    for (int32_t i = 0; i < packs; ++i) {
        SFSObject pack;
        // Each id is different, which the count at the end relies on.
        pack.PutUtfString("id", Format("pack_{0}", i));
        pack.PutUtfString("name", "shop_growth");
        pack.PutUtfString("subname", "shop_growth_desc");
        pack.PutUtfString("dollar", "4.99");
        pack.PutUtfString("product_id", Format("gold_{0}", i % 5 + 1));
        // 10 is EnumIapType::Trigger, the type that the check after the measurement asks for.
        pack.PutUtfString("type", "10");
        pack.PutUtfString("subgroup", std::to_string(i % 10));
        // The remainders 0 to 6 spread the packs over every EnumPageType.
        pack.PutUtfString("page_type", std::to_string(i % 7));
        // 7919 shares no factor with 2,000, so each weight from 0 to 1,999 occurs once and out of
        // order: 0, 1919, 1838 and so on. Equal weights or a sorted push would make ordering by
        // weight a different task.
        pack.PutUtfString("popup", std::to_string(i * 7919 % packs));
        pack.PutUtfString("popup_image", "growth");
        pack.PutUtfString("gold_doller", "800");
        pack.PutUtfString("item", "200201;20|200230;4|200302;2|200332;2|200600;5|210422;2");
        pack.PutUtfString("start", "1700000000000");
        pack.PutUtfString("end", "1900000000000");
        pushed.AddSFSObject(pack);
    }
    return pushed;
}

// All that the shop asks of a pack: most may be missing.
struct BarePack {
    // The contents stay one string here, so taking them apart is not part of the bare read.
    std::string id, name, subname, dollar, product, image, item, allianceItem, resource, resource2, icon, poster,
        coupon, originalDollar, originalProduct, robot;
    std::vector<std::string> with;
    int32_t type, group, page, weight, gold, times, price, stamp, time, activity, resType, goldPrice, count, count2,
        discount, worth, limit, limitTimes, bought, allBought, allLimit, goldNeed, plane, noPoints;
    // The times need 64 bits: 1900000000000 is far beyond the range of int32_t.
    int64_t start, end;

    // These keys have to match those that the shop reads, or the two sides no longer do comparable
    // work. Many of them, such as "discount_coupon", are absent from the pushed packs, so the cost
    // of looking in vain is measured as well.
    void ParseFrom(const SFSObject& data) {
        data.Read("id", id).Read("popup", weight).Read("popup_image", image).Read("icon_guid", icon);
        data.Read("all_guid", poster).Read("type", type).Read("gold_doller", gold).Read("dollar", dollar);
        data.Read("product_id", product).Read("item", item).Read("alliance_item", allianceItem).Read("times", times);
        data.Read("price", price).Read("stamp", stamp).Read("time", time).Read("activity", activity);
        data.Read("bought", bought).Read("start", start).Read("end", end).Read("res_type", resType);
        data.Read("goldprice", goldPrice).Read("page_type", page).Read("subgroup", group).Read("name", name);
        data.Read("subname", subname).Read("subparam", with).Read("resource", resource).Read("count", count);
        data.Read("resource2", resource2).Read("count2", count2).Read("robot_id", robot).Read("discount", discount);
        data.Read("worth", worth).Read("limit", limit).Read("limit_times", limitTimes);
        data.Read("original_dollar", originalDollar).Read("global_cost_num", allBought);
        data.Read("global_all_num", allLimit).Read("original_product_id", originalProduct).Read("gold_need", goldNeed);
        data.Read("plane_id", plane).Read("no_prepaid", noPoints).Read("discount_coupon", coupon);
    }
};

void APushOfPacksIsFiled(benchmark::State& state) {
    Engine::Start();
    {
        // The inner block lets go of the shop, the manager and the push before Engine::Stop. The
        // shop is built on the manager, so it is declared after it and released first.
        const Ref<KelSystemManager> manager = Make<KelSystemManager>(std::vector<SystemRegistration>());
        const Ref<IAPSystem> shop = Make<IAPSystem>(*manager);
        SFSObject push;
        push.PutSFSArray("exchange", PushedPacks());
        // The filing comes first and the bare read second. One shop serves all rounds, so after
        // the first round Parse meets ids that it has already been given.
        Beside(
            state, [&] { shop->DataProvider.Parse(push); },
            [&] {
                // Made anew in each round, so the vector's growth and release belong to the bare
                // read's time.
                std::vector<BarePack> read;
                push.Read("exchange", read);
                // Without this the compiler could drop work whose result nobody uses.
                benchmark::DoNotOptimize(read);
            });
        // All packs have the same type and different ids, so exactly 2,000 must be listed. A quick
        // Parse that skipped some would otherwise pass as a good result.
        if (shop->DataProvider.GetIapList(EnumIapType::Trigger).size() != packs) state.SkipWithError("packs are lost");
    }
    Engine::Stop();
}
BENCHMARK(APushOfPacksIsFiled);

}  // namespace
