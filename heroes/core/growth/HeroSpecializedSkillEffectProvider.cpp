/*
 * Works out what the specialised skills of guards and the player's talents add to a game effect,
 * and sends the requests that choose, raise or reset a hero's specialisation. On loading, the
 * provider registers itself with the buff system, which then asks GetEffectValue; that sums both
 * sources and keeps the result per effect for one second of the game's clock, so a changed talent
 * or guard counts from the next second. Directions come from the config tables and are built on
 * first use. Each request books its reply into the player's data before the caller hears of
 * success.
 */
#include "heroes/core/growth/HeroSpecializedSkillEffectProvider.h"

#include "city/items/ItemSystem.h"
#include "engine/reactive/CollectionViews.h"
#include "heroes/core/HeroCommands.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroGrowthHandlers.h"
#include "heroes/core/posts/HeroGuardEffectProvider.h"
#include "heroes/core/skills/HeroSkill.h"
#include "player/PlayerSystem.h"
#include "ui/alerts/ToastOf.h"

void HeroSpecializedSkillEffectProvider::OnLoaded() {
    BuffComputationSystem& effects = *Systems().BuffComputation();
    effects.RegisterSystemEffectProvider(SystemEffectType::HeroSpecializedSkillEffect, this).AddTo(Disposables());
}

// ---- directions ----

const RefList<SpecializedSkillDirection>& HeroSpecializedSkillEffectProvider::Directions() {
    // An empty list means "not built yet", so the tables are read at the first call and later
    // calls get the same objects.
    if (!mDirections.empty()) return mDirections;
    for (const auto& row : Specialized_Skills_DirectionConfig::DataList()) {
        const auto direction = mDirections.emplace_back(Make<SpecializedSkillDirection>(row));
        for (const auto* skill : Specialized_SkillsConfig::AllBy<&Specialized_SkillsConfigLine::Direction>(row.Id))
            direction->AddSkill(skill->Id);
    }
    return mDirections;
}

RefList<SpecializedSkillDirection> HeroSpecializedSkillEffectProvider::GetDirectionsByGroup(
    EnumSkillDirectiionGroup group) {
    return AsFiltered(Directions(), [&](const Ref<SpecializedSkillDirection>& each) {
        return each->Config.GetDirectiionType() == group;
    });
}

// Null if no config row has this id, so the result needs a test before use.
Ptr<SpecializedSkillDirection> HeroSpecializedSkillEffectProvider::GetSkillDirection(
    EnumSpecializedSkillDirectiion direction) {
    for (const Ref<SpecializedSkillDirection>& each : Directions())
        if (each->Config.Id == direction) return each;
    return nullptr;
}

// ---- effects ----

void HeroSpecializedSkillEffectProvider::UpdateHeroTalentSkillInfo(const SFSObject& data) {
    const SFSArray talents = data.GetSFSArray("weapon_info");  // the server calls talents weapons
    // A message without "weapon_info" leaves the known talents as they are. One that has it
    // replaces them all, so it must carry every talent the player owns and not just the changed
    // ones.
    if (!talents) return;
    DictHeroTalentSkillInfo.Clear();
    // An id that the config doesn't know is skipped, and so is an entry without "id" unless a row
    // 0 exists. If an id comes twice, the later entry wins.
    for (const SFSObject& talent : talents.Objects())
        if (const auto row = Hero_TalentConfig::GetDataById(talent.EnsureGetUtfStringAsInt("id", 0)))
            (DictHeroTalentSkillInfo[row->Id] = Make<HeroTalentSkillInfoModel>(*row))->ParseFrom(talent);
    // Talents that the server didn't name get a model with nothing but its config row, so the
    // dictionary has an entry for each row and pages can show the locked ones.
    for (const Hero_TalentConfigLine& row : Hero_TalentConfig::DataList())
        if (!DictHeroTalentSkillInfo.Has(row.Id)) DictHeroTalentSkillInfo[row.Id] = Make<HeroTalentSkillInfoModel>(row);
}

float HeroSpecializedSkillEffectProvider::GetHeroTalentEffectValue(GameEffect effect) const {
    // Talents with the same effect add up: 5 and 3 give 8. One that is unlocked but not taking
    // effect at the moment adds nothing.
    float sum = 0;
    for (const auto& [id, talent] : DictHeroTalentSkillInfo)
        if (talent->Unlock && talent->Config.Effect == static_cast<int32_t>(effect) && talent->IsTakingEffect())
            sum += talent->GetEffectValue();
    return sum;
}

float HeroSpecializedSkillEffectProvider::GetGuardsEffectValue(GameEffect effect) const {
    // Any row will do: all skills with the same effect work in the same area.
    const auto row = Specialized_SkillsConfig::LastBy<&Specialized_SkillsConfigLine::Effect_Id>(effect);
    // No specialised skill has this effect, so there is no area whose guards could be asked.
    if (!row) return 0;
    float sum = 0;
    // Every matching skill of every guard counts, not just the strongest: guards with 2 and 3 give
    // 5. GetGuardHeroes has already left out heroes without Skill, which is why it isn't tested
    // here.
    for (const Ref<HeroCardInfo>& hero : mParentSystem.GuardEffectProvider.GetGuardHeroes(row->Work_Area))
        for (const Ref<SpecializedSkill>& skill : hero->Skill->GetSpecialSkill())
            if (skill->Config->Effect_Id == effect) sum += skill->CurrentEffectValue();
    return sum;
}

EffectValue HeroSpecializedSkillEffectProvider::GetEffectValue(GameEffect effect, const AbsBuffParam*) {
    // Tested before the cache, so that hiding the heroes works at once and not in the next second.
    // It silences the talents, too.
    if (HeroSources::Switches().TowerDefence_HideHeroSwitch) return {};
    // The effect alone can be the key because the buff parameter is ignored. If the result ever
    // depends on it, it must become part of the key.
    return mCache.Get(effect,
                      [&] { return EffectValue(GetGuardsEffectValue(effect) + GetHeroTalentEffectValue(effect)); });
}

// ---- requests ----

void HeroSpecSkillHandler::DoChooseSpecSkillDirection(int32_t direction, const std::string& heroUuid,
                                                      Callback<bool> onResponse) {
    Command("choose.hero.specialized.type")
        .PutInt("type", direction)
        .PutUtfString("uuid", heroUuid)
        .OnError(ToastErrorThen(onResponse))
        .Waiting()
        .Send(HeroSources::Booking([=](const SFSObject& reply) {
            OwnHeroes().UpdateHeroInfo(reply);
            onResponse(true);
        }));
}

void HeroSpecSkillHandler::DoUpgradeSpecSkill(const std::string& heroUuid, const Ref<ItemPresenterInfo>& consumeItem,
                                              Callback<bool> onResponse) {
    // The kind of payment is told by its type: an item goes out as "i_uuid", a hero as "d_uuid".
    // If neither cast fits, only "l_uuid" is sent, which is the free upgrade.
    const Ref<ItemInfo> item = Cast<ItemInfo>(consumeItem);
    const Ref<HeroCardInfo> consumedHero = Cast<HeroCardInfo>(consumeItem);
    Command command = Command("levelup.hero.specialized.skill").PutUtfString("l_uuid", heroUuid);
    if (item) command.PutUtfString("i_uuid", item->UUID);
    if (consumedHero) command.PutUtfString("d_uuid", consumedHero->UUID);
    command.OnError(ToastErrorThen(onResponse)).Waiting().Send(HeroSources::Booking([=](const SFSObject& reply) {
        // The payment is taken off here and only once the reply has come, so a refused request
        // leaves the bag and the hero list unchanged.
        if (item) Bag().ConsumeOneItem(item->Id);
        if (consumedHero) OwnHeroes().RemoveHero(consumedHero->UUID);
        // Last, as it refreshes the hero's page: onResponse isn't called if he closes the returned items with the back
        // key.
        OwnHeroes().UpdateHeroInfo(reply);
        // Without returned items the caller hears at once, otherwise when the player confirms
        // their list.
        const SFSArray returned = reply.GetSFSArray("a_s_f");
        if (returned)
            ShowReturnedItems(returned, [=] { onResponse(true); });
        else
            onResponse(true);
    }));
}

void HeroSpecSkillHandler::DoResetSpecSkill(const std::string& heroUuid, Callback<bool> onResponse) {
    Command("reset.hero.specialized.type")
        .PutUtfString("uuid", heroUuid)
        .OnError(ToastErrorThen(onResponse))
        .Waiting()
        .Send(HeroSources::Booking([=](const SFSObject& reply) {
            // Looked up again by UUID, as the hero may have left the list while the request was
            // under way. The caller is told of success even then.
            if (const Ptr<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(heroUuid)) {
                if (const SFSObject data = reply.GetSFSObject("hi")) hero->ParseOnInit(data);
                if (const SFSObject item = reply.GetSFSObject("item")) Bag().UpdateItemCount(item);
            }
            onResponse(true);
        }));
}
