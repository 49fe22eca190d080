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
        pack.PutUtfString("id", Format("pack_{0}", i));
        pack.PutUtfString("name", "shop_growth");
        pack.PutUtfString("subname", "shop_growth_desc");
        pack.PutUtfString("dollar", "4.99");
        pack.PutUtfString("product_id", Format("gold_{0}", i % 5 + 1));
        pack.PutUtfString("type", "10");
        pack.PutUtfString("subgroup", std::to_string(i % 10));
        pack.PutUtfString("page_type", std::to_string(i % 7));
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

struct BarePack {
    std::string id, name, subname, dollar, product, image, item;
    int32_t type, group, page, weight, gold;
    int64_t start, end;
};

void APushOfPacksIsFiled(benchmark::State& state) {
    Engine::Start();
    {
        const Ref<KelSystemManager> manager = Make<KelSystemManager>(std::vector<SystemRegistration>());
        const Ref<IAPSystem> shop = Make<IAPSystem>(*manager);
        SFSObject push;
        push.PutSFSArray("exchange", PushedPacks());
        Beside(
            state, [&] { shop->DataProvider.Parse(push); },
            [&] {
                std::vector<BarePack> read;
                for (const SFSObject& pack : push.GetSFSArray("exchange").Objects())
                    read.push_back({pack.EnsureGetUtfString("id"), pack.EnsureGetUtfString("name"),
                                    pack.EnsureGetUtfString("subname"), pack.EnsureGetUtfString("dollar"),
                                    pack.EnsureGetUtfString("product_id"), pack.EnsureGetUtfString("popup_image"),
                                    pack.EnsureGetUtfString("item"), pack.EnsureGetInt("type"),
                                    pack.EnsureGetInt("subgroup"), pack.EnsureGetInt("page_type"),
                                    pack.EnsureGetInt("popup"), pack.EnsureGetInt("gold_doller"),
                                    pack.EnsureGetLong("start"), pack.EnsureGetLong("end")});
                benchmark::DoNotOptimize(read);
            });
        if (shop->DataProvider.GetIapList(EnumIapType::Trigger).size() != packs) state.SkipWithError("packs are lost");
    }
    Engine::Stop();
}
BENCHMARK(APushOfPacksIsFiled);

}  // namespace
