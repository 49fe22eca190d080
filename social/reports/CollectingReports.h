#pragma once
// Mails that collect reports: one has all fights with a kind of monsters, another all gatherings, the newest first.

#include <optional>

#include "social/mail/MailCollectModel.h"
#include "social/mail/MailInfoModel.h"

namespace Mail {

struct MailMonsterDefModel {
    int32_t Id = 0;  // its row in the table for its kind
    // What it has lost is MonsterDamageHp, but Dead in the reports of CountsLosses (CollectingViews.cpp). Our game
    // server sends the same for both.
    int32_t MonsterDamageHp = 0, MonsterCurHp = 0, MonsterMaxHp = 0, Dead = 0;
    EnumTileType WorldType{};
    int32_t SubWorldType = 0;  // of firecrackers: their kind, from 1 to 3

    void ParseFrom(const SFSObject& data);
};

struct MailMonsterAttModel {
    HeroCards HeroList;
    int32_t Kill = 0, Dead = 0, Hurt = 0, Total = 0, Survived = 0, PowerLost = 0, Exp = 0, VipExtExp = 0;
    bool IsDouble = false;   // the experience; no view shows it
    SkillValues HeroEffect;  // empty if the server didn't send them
    EffectValues ZoEffect;   // the report's bonuses, in percent

    void ParseFrom(const SFSObject& data);
};

struct MonsterLook {
    std::string Name;
    std::string Icon;  // a picture's id
    float IconSize = 130;
};

struct MailMonsterReportModel : ISFSModel {
    MailMonsterReportModel();

    std::string Uid;
    EnumMailType Type{};                           // the kind of monster
    int32_t Level = 0, ServerId = 0, PointId = 0;  // ServerId 0: the player's own
    int64_t CreateTime = 0;                        // seconds
    std::string LastUpdateTime;                    // no view shows it, nor the two below
    int32_t AttPlaneId = 0;
    int32_t CrusadeAppend = 1;  // how many attacks a march makes on it
    EnumMailMonsterResult MonsterResult{};
    bool FirstKill = false, KillExtra = false;
    std::optional<MailMonsterDefModel> DefModel;
    std::optional<MailMonsterAttModel> AttModel;
    ItemPresenterInfoList Rewards;
    SkillValues HeroEffect;  // those of AttModel, or calculated from its heroes: this is what is shown
    RefList<AirplaneEquipInfo> AttAirforceEquipsAttachs;
    std::vector<MailAirforceScienceModel> AttAirforceScience;
    std::vector<MailDetectAirforceTetrisModel> AttAirforceTetris;
    EffectValues AirforceEquipEffect;
    int32_t SmileDamage = 0, SmileArmyNum = 0;  // against the Smiley of an event

    void ParseFrom(const SFSObject& data) override;
    const MonsterLook& Look() const;  // the same as long as the report lives
    const std::string& GetMonsterName() const { return Look().Name; }

private:
    void ParsePlane(const SFSObject& data);
    void ParseRewards(const SFSObject& data);
    EnumMailMonsterResult ResultOf(const SFSObject& data) const;
    mutable std::optional<MonsterLook> mLook;
};

class MailMonsterReportInfoModel : public MailInfoModel {
public:
    RefList<MailMonsterReportModel> MonsterReports;

    void ParseFrom(const SFSObject& data) override;
    bool AddSpecMailToList(const SFSObject& entry) override;
    void SortSpecMail() override;
};

class MailResourceCollectionInfoModel : public MailInfoModel {
public:
    RefList<MailCollectModel> Collects;

    void ParseFrom(const SFSObject& data) override;
    bool AddSpecMailToList(const SFSObject& entry) override;
    void SortSpecMail() override;
};

}  // namespace Mail
