/*
 * Turns the server's data about robots into models. A robot reads its plain values first, then its
 * lists, its learned skills and its weapon's values, and last finds its line in the local table by
 * its id. The weapon sorts its effects while reading them, and the same test for battle effects
 * also answers later questions about it. Lists are appended to and not cleared, so each model
 * should be parsed only once.
 */
#include "activities/heroes/crazyrobot/CrazyRobotModels.h"

#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"

namespace CrazyRobot {

using TypeExtension::ToInt;

void CrazyRobotRsiModel::ParseFrom(const SFSObject& data) {
    data.Take("rs", Rs).Take("l", L);
    Ris = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ri"));
}

// ---- its weapon ----

void CrazyRobotWeaponModel::ParseFrom(const SFSObject& data) {
    data.Take("p", P);
    Cost = RewardItemFactory::Parse2RewardList(data.GetSFSArray("cost"));
    for (const SFSValue& each : data.GetSFSObject("e_v")) {
        const GameEffect effect{ToInt(each.Key())};
        // City effects go in at the front and battle effects at the end, which keeps the two
        // groups apart without sorting. City A, battle X, city B, battle Y ends up as B, A, X, Y,
        // so the city's come out in reverse.
        Effect.insert(IsRTSEffect(effect) ? Effect.end() : Effect.begin(),
                      Make<CrazyRobotWeaponEffectModel>(effect, each.ToFloat()));
    }
}

// Whatever isn't listed here counts as an effect for the city. A new battle effect must be added,
// or it is sorted into the wrong group and its card gets the wrong frame.
bool CrazyRobotWeaponModel::IsRTSEffect(GameEffect effect) {
    switch (effect) {
        case GameEffect::RTS_CAVALRY_HERO_ADD_HP:
        case GameEffect::RTS_ARCHER_HERO_ADD_DAMAGE:
        case GameEffect::RTS_INFANTRY_CAT_HERO_ADD_HP:
        case GameEffect::CRAZY_ROBOT_WEAPON_RTS_INFANTRY_HP_ADD:
        case GameEffect::CRAZY_ROBOT_WEAPON_RTS_INFANTRY_DAMAGE_ADD:
        case GameEffect::CRAZY_ROBOT_WEAPON_RTS_CAVALRY_DAMAGE_ADD:
        case GameEffect::CRAZY_ROBOT_WEAPON_RTS_ARCHER_HP_ADD:
        case GameEffect::CRAZY_ROBOT_WEAPON_RTS_CAR_HP_ADD:
        case GameEffect::CRAZY_ROBOT_WEAPON_RTS_CAR_DAMAGE_ADD:
        case GameEffect::CRAZY_ROBOT_RTS_ALL_ADD_DAMAGE: return true;
        default: return false;
    }
}

// A result of 0 doesn't tell a missing effect from one whose value is 0.
float CrazyRobotWeaponModel::GetEffectValue(GameEffect effect) const {
    for (const Ref<CrazyRobotWeaponEffectModel>& each : Effect)
        if (each->I == effect) return each->V;
    return 0;
}

bool CrazyRobotWeaponModel::HaveRTSEffect() const {
    return std::ranges::any_of(Effect, [](const auto& each) { return IsRTSEffect(each->I); });
}

// ---- the robot ----

void CrazyRobotModel::ParseFrom(const SFSObject& data) {
    data.Take("i", I).Take("l", L).Take("rt_mlv", Lm).Take("ia", Ia).Take("p", P).Take("mlv", Mlv);
    data.Take("a_r_s_p", MGlv).Take("w_p", MWGlv).Take("wl", Wl).Take("wlm", Wlm);
    data.Take("ef", Efs).Take("nef", Nefs).Take("ni", Nis).Take("rsi", Rsis);
    const std::string skills = data.EnsureGetUtfString("rs");
    // Empty pieces are skipped, so a robot without skills gets an empty list and not one blank
    // name: "a,,b" gives two skills.
    for (const std::string_view skill : Split(skills, ','))
        if (!skill.empty()) Rs.emplace_back(skill);
    // The outer key is the effect and the inner one the weapon's level: under effect 7, "2": 1.5
    // becomes WShow[7][2] = 1.5.
    for (const SFSValue& effect : data.GetSFSObject("w_show"))
        for (const SFSValue& level : effect.As<SFSObject>())
            WShow[static_cast<GameEffect>(ToInt(effect.Key()))][ToInt(level.Key())] = level.ToFloat();
    data.Read("cw_info", CurrentWeaponInfo).Read("nw_info", NextWeaponInfo);
    // Needs I, so it comes after the values are read. It is null for a robot that the table lacks,
    // and Name() then returns an empty text.
    Config = Crazy_RobotConfig::GetDataById(ToInt(I));
}

std::string CrazyRobotModel::Name() const { return Config ? Lang::GetString(Config->Name) : ""; }

}  // namespace CrazyRobot
