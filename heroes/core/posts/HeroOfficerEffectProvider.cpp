/*
 * Keeps the offices, answers what they give together and sends the requests that change them. The
 * first push builds the offices from the config tables, and each push then sets their levels. Once
 * loaded, the provider registers itself with the buff computation, which can then ask it for the
 * sum of an effect over the offices. Seats and levels change here when the server has replied, not
 * when the request is sent, and callers hear of success after the new state is in place.
 */
#include "heroes/core/posts/HeroOfficerEffectProvider.h"

#include "city/items/ItemSystem.h"
#include "city/resources/ResourceSystem.h"
#include "engine/time/Clock.h"
#include "heroes/core/HeroCommands.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/posts/HeroGuardEffectProvider.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "ui/alerts/ToastOf.h"

namespace {

// Live servers may say which of the three tables of combinations holds for this player. Ours doesn't.
std::span<const KitsunaConfigLine> CombinationsOf(std::string_view table) {
    if (table == "kitsuna_1") return Kitsuna_1Config::DataList();
    if (table == "kitsuna_2") return Kitsuna_2Config::DataList();
    return KitsunaConfig::DataList();
}

}  // namespace

void HeroOfficerEffectProvider::OnLoaded() { Systems().BuffComputation()->OfficerProvider = this; }

// Takes back the pointer set in OnLoaded, so that it doesn't outlive this object. The buff
// computation may already be gone by then.
void HeroOfficerEffectProvider::OnUnloaded() {
    if (const Ptr<BuffComputationSystem> effects = Systems().BuffComputation()) effects->OfficerProvider = nullptr;
}

void HeroOfficerEffectProvider::ParsePushInit(const SFSObject& data) {
    // Runs before the levels are read, as they need offices to go to. Building again on a later
    // push would replace the offices and lose who sits in them.
    if (mOffices.IsEmpty()) LoadConfig(data.EnsureGetUtfString("kitsunaGroup"));
    for (const SFSObject& info : data.GetSFSArray("officer_info").Objects())
        if (const Ptr<HeroOfficer> office = GetOfficer(static_cast<EnumOfficer>(info.EnsureGetInt("type"))))
            office->Level = info.EnsureGetInt("level");
    std::vector<int32_t> shownTypes;
    data.Read("office_config", shownTypes);
    for (int32_t type : shownTypes) mShownOffices.insert(static_cast<EnumOfficer>(type));
}

void HeroOfficerEffectProvider::LoadConfig(const std::string& combinations) {
    // Offices come first because the level and combination rows look them up. Rows for an unknown
    // office are skipped.
    for (const Hero_OfficeConfigLine& row : Hero_OfficeConfig::DataList()) mOffices[row.Type] = Make<HeroOfficer>(row);
    for (const Hero_Office_LevelConfigLine& row : Hero_Office_LevelConfig::DataList())
        if (const Ptr<HeroOfficer> office = GetOfficer(row.Type)) office->AddLevelConfig(row);
    for (const KitsunaConfigLine& row : CombinationsOf(combinations))
        if (const Ptr<HeroOfficer> office = GetOfficer(row.Type))
            office->HeroCombinationConfig = OfficerHeroCombination(row);
}

Ptr<HeroOfficer> HeroOfficerEffectProvider::GetOfficer(EnumOfficer officer) const {
    if (officer == EnumOfficer::IDLE) return nullptr;
    return mOffices.Get(officer);
}

// Of the shown offices still locked, only the one with the lowest unlock level is added, at the
// end. At player level 6, unlock levels 5, 12 and 9 give the offices of 5 and 9.
RefList<HeroOfficer> HeroOfficerEffectProvider::GetDisplayHeroOfficers() const {
    RefList<HeroOfficer> offices;
    Ref<HeroOfficer> next;
    for (const auto& [type, office] : mOffices) {
        if (!IsShow(type)) continue;
        if (office->IsUnLocked())
            offices.push_back(office);
        else if (!next || office->Config->Unlock_Level < next->Config->Unlock_Level)
            next = office;
    }
    if (next) offices.push_back(next);
    return offices;
}

EffectValue HeroOfficerEffectProvider::GetEffectValue(OfficeEffect effect, const AbsBuffParam* param) {
    if (HeroSources::Switches().TowerDefence_HideHeroSwitch) return {};
    // One sum is kept, for one effect and one frame; asking for another effect replaces it. A
    // change of seats or level after the sum was made therefore shows in the next frame, unless
    // another effect was asked for in between.
    if (mSumFrame != Clock::FrameNumber() || mSummedEffect != effect) {
        float offices = 0;
        for (const auto& [type, office] : mOffices) offices += office->GetWorkEffectValue(effect);
        mLastSum = offices;
        mSumFrame = Clock::FrameNumber();
        mSummedEffect = effect;
    }
    // A copy, so that the extra added below for one caller doesn't get into the kept sum.
    float sum = mLastSum;
    const auto* officeParam = dynamic_cast<const HeroOffice_BuffParam*>(param);
    // Nobody asks for it with IsInclude.
    if (effect == OfficeEffect::BUILDING_REDUCE_COST && officeParam && officeParam->IsInclude)
        sum += Systems().BuffComputation()->SumAllGameEffect(GameEffect::BUILDING_REDUCE_COST).FloatValue() / 100 +
               mParentSystem.GuardEffectProvider
                   .GetEffectValue(EnumHeroGuradArea::AREA_ECONOMICS, SkillAddType::Type_ReduceResOnBuild, nullptr)
                   .FloatValue();
    return EffectValue(sum);
}

// ---- requests ----

void HeroOfficerEffectProvider::DoUpdateHeroOfficer(EnumOfficer officer, HeroCards officeList,
                                                    Callback<bool> onResponse) {
    // Blanks go before the list is cut to size, so they take up no seat: a null and four heroes
    // leave all four.
    std::erase_if(officeList, [](const Ref<HeroCardInfo>& hero) { return !hero || hero->UUID.empty(); });
    if (officeList.size() > MaxSeats) officeList.resize(MaxSeats);
    std::vector<std::string> uuids;
    for (const Ref<HeroCardInfo>& hero : officeList) uuids.push_back(hero->UUID);
    // Captures the list by value, so the reply seats exactly those whose UUIDs were sent.
    const auto onReply = [=, this] {
        OnAppointed(officer, officeList);
        onResponse(true);
    };
    Command("hero.appoint.office")
        .PutInt("type", static_cast<int32_t>(officer))
        .PutSFSArray("heroes", uuids)
        .OnError(ToastErrorThen(onResponse))
        .Waiting()
        .Send({this, onReply});
}

void HeroOfficerEffectProvider::OnAppointed(EnumOfficer officer, const HeroCards& officeList) {
    const Ptr<HeroOfficer> office = GetOfficer(officer);
    if (!office) return;
    // A copy, as SetOfficer takes them out of the list.
    for (const Ref<HeroCardInfo>& hero : HeroCards(office->GenHeroOfficeList())) hero->SetOfficer(EnumOfficer::IDLE);
    // Runs after the office was emptied, so heroes who stay have left and are seated again, in the
    // order of the new list.
    for (const Ref<HeroCardInfo>& hero : officeList) hero->SetOfficer(officer);
}

void HeroOfficerEffectProvider::DoUpgradeHeroOfficer(EnumOfficer officer, Callback<bool> onResponse) {
    const auto onReply = [=, this](const SFSObject& reply) {
        // The level comes from the reply instead of being counted up here, which keeps it in step
        // with the server.
        if (const Ptr<HeroOfficer> office = GetOfficer(officer)) reply.Take("level", office->Level);
        Resources().SyncResourceFromSfsObject(reply);
        onResponse(true);
    };
    Command("hero.office.level.up")
        .PutInt("type", static_cast<int32_t>(officer))
        .Waiting()
        .OnError(ToastErrorThen(onResponse))
        .Send({this, onReply});
}
