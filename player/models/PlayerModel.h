#pragma once
// A player as the server tells him, and the one who is signed in: Me().

#include <string>

#include "config/ConfigEnums.h"
#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"
#include "player/power/PowerModel.h"

class AllianceModel;

enum class AllianceRankType : int32_t { None = 0, Rank_1, Rank_2, Rank_3, Rank_4, Rank_5, Max };
enum class EnumPlayerFriendType : int32_t { Self = -1, Stranger = 0, Friend, BlackList, Forbiden };

class PlayerModel : public ISFSModel {
public:
    std::string Uid;
    ReactiveProperty<std::string> Name, NickName;  // both are the same
    ReactiveProperty<int32_t> Level;               // the lord's, not the city's
    ReactiveProperty<int64_t> Exp;                 // within that level
    int64_t MaxExp = 0;
    double Power = 0;  // as the server last told it; the own one that bars show is PowerModel.TotalPower
    int32_t Vip = 0;
    int32_t VipEndTime = 0;  // the low half of the server's milliseconds; VipDataProvider has the real one
    int32_t GMFlag = 0;      // above 0: a moderator of some kind
    EnumPlayerFriendType FriendType{};
    int32_t LastUpdateTime = 0;  // as sent; nothing reads it

    // ---- looks ----
    ReactiveProperty<std::string> HeadPic, InfoSkin;  // InfoSkin: the decoration of his card
    std::string Pic;                                  // the same as HeadPic
    std::string Medal;                                // as sent; nothing reads it
    // 0: the plain head; from 1,000,000 on a hero's; between: the version of an upload.
    ReactiveProperty<int32_t> PicVer;
    int32_t RecordPicVer = 0;  // of the upload that was reviewed last
    ReactiveProperty<int32_t> RoleImage;
    bool ShowEquip = false;  // as sent; nothing reads it

    // ---- place and standing ----
    Ref<AllianceModel> Alliance;
    AllianceRankType AllianceRank{};
    ReactiveProperty<int32_t> BattleOfficerId;  // his office in the kingdom; 0: none
    ReactiveProperty<int32_t> MilitaryRank{-1};
    int32_t TitleId = 0;     // for the chat: his bubble * 100 + his place in a ranking, if that is 1 to 3
    int32_t Score = 0;       // as sent; nothing reads it
    float AchieveNum = 0;    // likewise
    int32_t Market = 0;      // 0: he has no Embassy to trade with
    float LightScience = 0;  // seconds added to the shortest march to him
    int64_t PointId = 0;     // where his city stands
    std::string ServerName;
    int32_t ServerId = 0;                   // where he is. The player's own kingdom is UserSession::SelfServerId
    int32_t MergeServerId = 0;              // 0, or the kingdom into which his was merged
    int32_t CrossKingScoreSrcServerId = 0;  // his home, if an event between kingdoms has moved him
    // He has moved here for good. Live servers may send it.
    bool IsForeverMigrationStateInWorld = false;

    // ---- battles ----
    // Nothing reads CityDes, the cities that he has destroyed.
    int32_t BattleWin = 0, BattleLose = 0, AttackWin = 0, AttackLose = 0, DefenseWin = 0, DetectNum = 0, CityDes = 0;
    int64_t ArmyKill = 0, ArmyDead = 0, ArmyCure = 0;

    void ParseFrom(const SFSObject& data) override;  // what is missing stays
    virtual bool IsSelf() const { return false; }
    virtual bool IsInAlliance() const;
    bool IsInForeverMigrationAlliance() const;  // his alliance comes from another server
    virtual EnumPlayerAgentType AgentType() const { return mAgentType; }
    void SetAgentType(EnumPlayerAgentType type) { mAgentType = type; }
    virtual ReactiveProperty<int64_t> SaCoin() const { return mSaCoin; }

    std::string GetHeadPic() const;
    std::string getBodyPic() const { return GetHeadPic() + "_middle"; }
    std::string GetInfoSkin() const;
    std::string GetFormatedName() const;  // (ABC)Bob

private:
    EnumPlayerAgentType mAgentType{};
    ReactiveProperty<int64_t> mSaCoin;
};

class CurrentPlayerModel : public PlayerModel {
public:
    CurrentPlayerModel() { FriendType = EnumPlayerFriendType::Self; }

    ReactiveProperty<int64_t> Gold, ToyPoints;  // he reads "Vouchers" for ToyPoints
    int64_t PayTotalGoldNumber = 0;
    int64_t JapanMaxGoldNumber = 0;  // the most that he may hold there
    int32_t PayLevel = 0;            // by what he has paid; only for analytics and the help desk
    int64_t WinPoint = 0;            // as rewards tell it; nothing reads it
    ::PowerModel PowerModel;
    std::string RegisterCountry;
    bool IsModifyNickName = false;  // his free change of name is used up
    double RelinquishEndTime = 0;   // world seconds: until then the leader of the throne's winners may name the king

    ReactiveProperty<std::string> AllianceId;  // empty: he has none
    ReactiveProperty<bool> IsFirstJoin;        // he had none before the present one
    ReactiveProperty<int32_t> AllianceBossFightLeftCount;
    bool AllianceBossSwitch_Colossus = false;

    // ---- his uploaded head ----
    static constexpr int32_t PicRefused = 2;
    int32_t PicVerState = 1, PicBanCount = 0;      // in states 0 and 3 it waits for its review
    double PicBanTime = 0, PicNextUpdateTime = 0;  // world milliseconds: until then he can't upload another

    void ParseFrom(const SFSObject& data) override;
    void ParseFromAllianceBoss(const SFSObject& data);
    bool IsSelf() const override { return true; }
    bool IsInAlliance() const override { return !AllianceId.Value().empty(); }
    bool IsMod() const { return GMFlag == 2 || GMFlag == 4 || GMFlag == 5; }  // those with settings of their own
    EnumPlayerAgentType AgentType() const override;
    ReactiveProperty<int64_t> SaCoin() const override;

    // ---- from replies that may tell what is left ----
    void UpdateGold(const SFSObject& data) { data.Take("gold", Gold); }
    void UpdateRemainGold(const SFSObject& data) { data.Take("remainGold", Gold); }
    void UpdateToyPoint(const SFSObject& data);
    void AddGold(int64_t gold);                      // never below 0
    int64_t GetOutLimitGold(int64_t addGold) const;  // by how much he would pass JapanMaxGoldNumber
    void TryPlayUseGoldAudio(int64_t gold);          // his new total; sounds if that has fallen

private:
    int64_t mPreGold = 0;
};

CurrentPlayerModel& Me();

// The percentage of its losses that a much weaker city is spared. The first entry whose range includes the difference
// of levels counts.
struct PVPProtectRatio {
    int32_t Min = 0, Max = 0, Ratio = 0;
    void ParseFrom(const SFSObject& data) { data.Read("min", Min).Read("max", Max).Read("r", Ratio); }
};
struct PVPProtectRatioInfo {
    std::vector<PVPProtectRatio> ListInfos;
    void ParseFrom(const SFSObject& data) { data.Read("pvp_protect_ratio", ListInfos); }
};
