#pragma once
// Reports of places on the map: what a scout saw there, who scouted the player's, and who took one.
//
// What the target hides is missing: then an optional block is unset, and a list is empty. "About" means that the
// numbers are rough.

#include <optional>

#include "social/mail/MailInfoModel.h"
#include "social/reports/MailPlayerInfo.h"

class AirplaneEquipInfo;

namespace Mail {

struct MailDetectArmsModel {  // a kind of troops or traps
    int32_t Id = 0, Num = 0;
    bool About = false;

    void ParseFrom(const SFSObject& data);
};
using MailDetectArms = std::vector<MailDetectArmsModel>;

struct MailDefenceModel {
    int32_t Total = 0, Fight = 0;  // Fight: their power, shown only for NpcComing
    bool About = false;
    MailDetectArms Arms, Forts;

    void ParseFrom(const SFSObject& data);
};

struct MailDetectHeroModel {
    bool ShowSpecid = false, ShowRank = false;                     // whether the scout saw who it is, and of which rank
    int32_t SpecId = 0, Star = 0, Level = 0, Rank = 0, SType = 0;  // SType: the specialisation

    void ParseFrom(const SFSObject& data);
};

struct MailDetectEffectModel {
    int32_t Id = 0;  // GameEffect
    float Value = 0;
    std::string Name, DisplayValue;
    bool IsBattleEffect = false;

    void ParseFrom(const SFSObject& data);
};
using MailDetectEffects = std::vector<MailDetectEffectModel>;

struct MailScienceModel {
    int32_t Id = 0, Level = 0;

    void ParseFrom(const SFSObject& data);
};

// A strengthening of the target's troops, and its level.
struct MailSoldierStrengthModel {
    int32_t Id = 0, Level = 0;
    std::string Icon, Name;

    void ParseFrom(const SFSObject& data);
};

struct MailDetectResourceModel {
    EnumRewardType Type{};
    int32_t Value = 0, NotCollected = 0;  // what can be taken from the stores, and from the fields
};

struct MailResourceModel {
    int32_t CityDefValue = 0, CityDefMax = 0;
    int32_t Glory = 0, GloryNotCollected = 0;  // no view shows these, nor the shield
    bool IsResourceShieldState = false;
    std::vector<MailDetectResourceModel> ListResource;  // only resources of which there is something

    void ParseFrom(const SFSObject& data);
};

struct MailReinAboutModel {
    int32_t Total = 0;
    bool About = false;

    void ParseFrom(const SFSObject& data);
};

// Bonuses of a scouted plane, summed by their effects: those of researches, and of the components on its board.
struct MailAirForceTacticsModel {
    OrderedMap<GameEffect, MailAirforceScienceModel> Sciences, Tetris;

    void ParseFrom(const SFSObject& data);
};

// What his scout saw.
class MailDetectReportInfoModel : public MailInfoModel {
public:
    MailDetectReportInfoModel();

    std::string Name;                         // of the target
    int32_t Level = 0, Count = 0, NoDef = 0;  // Count: which fortress of its alliance; NoDef 1: nobody defends it
    int32_t SuppliesNum = 0, PartsNum = 0, DefenceNpc = 0;  // of an alliance's fortress
    std::optional<MailResourceModel> Resource;
    std::optional<MailDefenceModel> Defence, Fort;
    std::optional<MailAirForceTacticsModel> AirForceTactics;
    std::vector<MailDetectHeroModel> Heros;
    std::vector<MailScienceModel> Sciences;
    std::vector<MailSoldierStrengthModel> SoldierStrength;
    MailDetectEffects WeaponDesigns, Officer, Robots, Skins;
    RefList<AirplaneEquipInfo> AirForceEquips;
    // The allies who help to defend the city: how many, who they are, and their troops.
    std::optional<MailReinAboutModel> ReinAboutModel;
    RefList<Mail::MailUserInfo> ReinDetails;
    std::vector<MailDetectArms> ReinAboutDetails;

    void ParseFrom(const SFSObject& data) override;
    void RefreshContent(const SFSObject& data) override;
    void SortArmsList() override;
    void SortFortList() override;
};

// Somebody scouted him.
class MailDetectedReportInfoModel : public MailInfoModel {
public:
    std::string ScoutName() const;  // FromName is what lists show
    void RefreshContent(const SFSObject& data) override;

private:
    // Each takes one form of the mail, and returns its text.
    std::string TakeKeyAndScout();
    std::string TakePlace();
    std::string TextOfPlace() const;
};

// A place was taken.
class MailOccupyReportInfoModel : public MailInfoModel {
public:
    MailDetectArms Arms;  // the troops that hold it now

    void ParseFrom(const SFSObject& data) override;
    void RefreshContent(const SFSObject& data) override;
};

}  // namespace Mail
