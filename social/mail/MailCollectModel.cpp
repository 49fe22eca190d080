/*
 * Reads one gathering from the mail's data and works out which bonuses applied to it. ParseFrom
 * fills the plain fields first, then the heroes, their equipment, the rewards and finally the
 * skills. That order matters: if the mail lists no skills, they are derived from the level, the
 * heroes and the first reward, which must all have been read by then.
 */
#include "social/mail/MailCollectModel.h"

#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "app/KelSystemManager.h"
#include "app/specs/RewardSpec.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"
#include "heroes/core/behaviour/HeroBehaviorFilterFactory.h"
#include "heroes/core/skills/HeroSkillSpec.h"
#include "login/session/SessionSystem.h"
#include "social/mail/MailDataProvider.h"
#include "social/mail/ReportEquipment.h"
#include "social/reports/MailPlayerInfo.h"
#include "worldmap/TileType.h"

namespace Mail {

// Defined here because the header only declares AirplaneEquipInfo, while this file knows the
// complete type.
MailCollectModel::MailCollectModel() = default;

void MailCollectModel::ParseFrom(const SFSObject& data) {
    // Empty data leaves the model as it was.
    if (!data) return;
    data.Take("level", Level).Take("type", Type).Take("serverId", ServerId).Take("uid", Uid).Take("pointId", PointId);
    if (ServerId == User().SelfServerId) ServerId = 0;
    data.TakeSeconds("createTime", CreateTime);
    data.Take("lastUpdateTime", LastUpdateTime).Take("extra_reward", ExtraRes);

    std::vector<MailHeroModel> heroes;
    data.Take("r_herolist", heroes);
    // Without this, parsing into the same model again would double the heroes.
    HeroList.clear();
    for (const MailHeroModel& hero : heroes) HeroList.push_back(MailDataProvider::CreateHeroCardInfo(hero));
    if (data.ContainsKey("attAirforceEquipsAttach")) ParseEquipment(data.GetSFSArray("attAirforceEquipsAttach"));
    ParseRewards(data);
    HeroEffect = SkillsOf(data);
}

void MailCollectModel::ParseEquipment(const SFSArray& pieces) {
    AttAirforceEquipsAttachs = ReadReportEquipment(pieces);
    // The effects of all pieces are added up first; then only those that work on gathering are
    // kept.
    EffectValues sum;
    for (const Ref<AirplaneEquipInfo>& piece : AttAirforceEquipsAttachs)
        AddEquipmentEffects(sum, *piece, /*withSeries=*/true);
    AirforceEquipEffect = EffectsThatWorkOn(EnumBehaviorType::BehaviorType_Collect, sum);
}

void MailCollectModel::ParseRewards(const SFSObject& data) {
    Rewards.clear();
    // Drops rewards that the factory couldn't make. So the list holds no null, and SkillsOfHeroes
    // can use its first entry unchecked.
    const auto add = [this](const Ref<ItemPresenterInfo>& reward) {
        if (reward) Rewards.push_back(reward);
    };
    // Here "t" is the kind of the reward and "v" its amount. These come before the drops and the
    // cards, so the first of them decides the resource in SkillsOfHeroes.
    for (const SFSObject& each : data.GetSFSArray("reward").Objects())
        add(RewardItemFactory::CreateRewardItem(static_cast<EnumRewardType>(each.EnsureGetInt("t")),
                                                each.EnsureGetLong("v"), ""));
    for (const Ref<ItemPresenterInfo>& drop : RewardItemFactory::CreateRewardItems(data.GetSFSArray("drop"))) add(drop);
    for (const SFSObject& each : data.GetSFSArray("expcard").Objects())  // here "t" is an id
        add(RewardItemFactory::CreateRewardItem(EnumRewardType::R_HEROBOX, each.EnsureGetLong("v"),
                                                std::to_string(each.EnsureGetInt("t"))));
}

// The heroes' skills that raised the yield: from the mail or, where it lacks them, from the heroes themselves.
SkillValues MailCollectModel::SkillsOf(const SFSObject& data) const {
    if (!data.ContainsKey("skill")) return SkillsOfHeroes();
    SkillValues values;
    const SFSObject skills = data.GetSFSObject("skill");
    // Each key is a skill's id, and the number under it is that skill's value.
    for (const std::string& id : skills.GetKeys()) {
        const SkillAddType type = HeroSkillSpec::SkillId2SkillAddType(TypeExtension::ToInt(id));
        values.push_back(HeroOneSkillValue::CreateDisplayValue(type, static_cast<float>(ReadNumber(skills, id))));
    }
    return values;
}

SkillValues MailCollectModel::SkillsOfHeroes() const {
    MarchTargetInfo target;
    // Describes the target as the skills' provider expects it. Level -1 makes it a super mine, any
    // other level a resource tile; without rewards, the resource counts as none.
    target.TitleType = Level == -1 ? EnumTileType::SuperMine : EnumTileType::Resource;
    target.WorldResourceType = Rewards.empty() ? EnumWorldResourceType::NotResource
                                               : RewardSpec::GetWorldResTypeByRewardType(Rewards.front()->RewardType);
    return TotalSkillValueDisplayProvider::GetDisplaySkillValueList(target, HeroList, /*includeSpecSkill=*/false,
                                                                    /*includeLeadership=*/false);
}

}  // namespace Mail
