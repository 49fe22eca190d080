/*
 * Keeps one card for each material and each card of experience or rank, and answers how many the
 * player has and what he can combine. The server's login data fills the cards through
 * ParsePushInit; later changes go through SetCount2MaterialCard. That method writes materials to
 * the resources, from where a subscription brings the number back to the card, and writes the
 * other cards directly. Cards are found by IdKey: a material's key, not its item number, or a
 * card's id as text.
 */
#include "heroes/core/stock/HeroMaterialMgr.h"

#include "app/KelSystemManager.h"
#include "city/resources/ResourceModel.h"
#include "engine/reactive/CollectionViews.h"
#include "engine/text/Format.h"
#include "heroes/core/HeroCommands.h"
#include "ui/alerts/ToastOf.h"

void MaterialComposeConfig::ParseInit(const SFSObject& data) {
    const SFSObject rates = data.GetSFSObject("hero_evolve_resource_rate");
    // Data without rates leaves the former ones in force.
    if (!rates) return;
    // Reads rate12, rate23 and so on up to rate56 into places 0 to 4; the place is the lower level
    // less one, as GetComposeRate expects.
    for (int32_t level = 1; level < MAX_LEVEL; ++level)
        rates.Read(Format("rate{0}{1}", level, level + 1), mMaterialComposeRate[level - 1]);
    rates.Take("rateStone", StoneComposeRate);
}

void HeroMaterialMgr::ParsePushInit(const SFSObject& data) {
    // The cards are made once and kept through later logins, because each material's card has a
    // subscription writing into it.
    if (mCards.IsEmpty()) MakeCards();
    // This must come before the two lists are read, or it would wipe the counts they bring.
    // Materials are left out since their number comes from the resources.
    for (const auto& [id, card] : mCards)  // those that aren't told are used up
        if (!Cast<HeroMaterialCardInfo>(card)) card->Count.SetValue(0);
    UpdateCardList(data.GetSFSArray("h_exp_l"));
    UpdateCardList(data.GetSFSArray("h_rank_l"));
    ComposeConfig.ParseInit(data);
}

void HeroMaterialMgr::MakeCards() {
    const auto add = [&](const Ref<AbsHeroMaterialCardInfo>& card) { mCards[card->IdKey] = card; };
    for (const HeroMaterialConfig::Material& material : HeroMaterialConfig::All()) {
        const auto card = Make<HeroMaterialCardInfo>(material.Key);
        // The handler holds a reference to the Count inside the card, so the card must live as
        // long as the subscription. mCards keeps it, and nothing in this class removes a card.
        Resources()
            .EnsureGetMaterial(material.Key)
            .Subscribe({card, [&count = card->Count](int64_t stock) { count.SetValue(stock); }})
            .AddTo(Disposables());
        add(card);
    }
    // The ids run without gaps, 9000 to 9008 here and 8000 to 8003 below, so the first id that
    // fails the test ends the loop.
    for (int32_t id = HeroExpCardInfo::FirstId; HeroExpCardInfo::IsExpCard(id); ++id) add(Make<HeroExpCardInfo>(id));
    for (int32_t id = HeroRankCardInfo::FirstId; HeroRankCardInfo::IsRankCard(id); ++id)
        add(Make<HeroRankCardInfo>(id));
}

void HeroMaterialMgr::UpdateCardList(const SFSArray& counts) {
    // The number is turned into text because that is how SetUpCard writes IdKey. An id without a
    // card is passed over.
    for (const SFSObject& each : counts.Objects())
        SetCount2MaterialCard(std::to_string(each.EnsureGetInt("i")), each.EnsureGetInt("c"));
}

RefList<AbsHeroMaterialCardInfo> HeroMaterialMgr::GetMaterialList(HeroMaterialConfig::EnumMaterialType type) const {
    return AsFiltered(mCards.Values(), [&](const auto& card) { return card->Type == type; });
}

int32_t HeroMaterialMgr::GetMaterialCount(const std::string& materialId) const {
    const Ptr<AbsHeroMaterialCardInfo> card = GetMaterialCard(materialId);
    return card ? static_cast<int32_t>(card->Count.Value()) : 0;
}

bool HeroMaterialMgr::IsEnoughMaterialCount(const std::string& materialId, int64_t count) const {
    // Without the first test, an unknown id would count as enough when 0 are asked for.
    return IsValidHeroMaterial(materialId) && GetMaterialCount(materialId) >= count;
}

void HeroMaterialMgr::SetCount2MaterialCard(const std::string& materialId, int64_t count) {
    const Ptr<AbsHeroMaterialCardInfo> card = GetMaterialCard(materialId);
    // Setting a material's Count directly would leave the resources with the old number, and their
    // next change would overwrite the card.
    if (Cast<HeroMaterialCardInfo>(card))
        Resources().UpdateMaterialCount(materialId, count);
    else if (card)
        card->Count.SetValue(count);
}

void HeroMaterialMgr::AddCount2MaterialCard(const std::string& materialId, int64_t delta) {
    SetCount2MaterialCard(materialId, GetMaterialCount(materialId) + delta);
}

int32_t HeroMaterialMgr::GetComposeRate(const std::string& materialId) const {
    const HeroMaterialConfig::Material& material = HeroMaterialConfig::Find(materialId);
    // The empty material has the type of the stones by default, so without this line an unknown id
    // would get the stones' rate.
    if (material.Key.empty()) return 0;
    return material.Type == HeroMaterialConfig::EnumMaterialType::Type_TongYong
               ? ComposeConfig.StoneComposeRate
               : ComposeConfig.GetComposeRate(material.Level);
}

int32_t HeroMaterialMgr::GetComposed2HightMaterialCount(const std::string& materialId) const {
    const int32_t rate = GetComposeRate(materialId);
    // The rate is 0 for unknown materials and for level 6, which must not reach the division. At a
    // rate of 4, a stock of 10 makes 2.
    return rate > 0 ? GetMaterialCount(materialId) / rate : 0;
}

void HeroMaterialMgr::DoComposeMaterial(const std::string& needMaterial, int32_t needNum,
                                        const std::string& composeMaterial, int32_t composeNum,
                                        Callback<bool> onComposeResponse) {
    // The reply comes after this method has returned, so the ids are captured as copies. The stock
    // changes here and not on sending, so a refused request leaves it as it was. The callback
    // comes last and finds both new counts in place.
    const auto onReply = [=, this] {
        AddCount2MaterialCard(needMaterial, -needNum);
        AddCount2MaterialCard(composeMaterial, composeNum);
        onComposeResponse(true);
    };
    Command("compose.hero.evolve")
        .PutUtfString("need_resource", needMaterial)
        .PutInt("need_num", needNum)
        .PutUtfString("compose_resource", composeMaterial)
        .PutInt("compose_num", composeNum)
        .Waiting()
        .OnError(ToastErrorThen(onComposeResponse))
        .Send({this, onReply});
}
