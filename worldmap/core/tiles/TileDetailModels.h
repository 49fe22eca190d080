#pragma once
// The details that the server sends when a tile is opened. Times are world milliseconds.

#include "net/data/SFSObject.h"

class TileDetailModel : public ISFSModel {};

// The details of the player who holds a tile.
class TileHolderDetailModel : public TileDetailModel {
public:
    std::string Uid, Pic;
    std::string Afn;                                    // the tag of the alliance
    int64_t RegisterTime = 0, Power = 0, KillArmy = 0;  // KillArmy: how many soldiers this player has killed
    int32_t PicVer = 0, Profession = 0;
    // As sent; nothing reads the next three lines.
    std::string COMMANDID;
    int64_t Point = 0, DbTimezoneOffset = 0;
    int32_t Vl = 0, Rank = 0;

    int32_t RegisteredHours() const;
    void ParseFrom(const SFSObject& data) override;
};

class PlayerTileDetailModel : public TileHolderDetailModel {
public:
    bool TargetTooStrong = false;  // he is too weak to attack this player
    int64_t SaCoin = 0;            // sand coins; nothing reads them
    int32_t LightScience = 0;      // seconds that this player's research adds to even the shortest march here

    void ParseFrom(const SFSObject& data) override;
};

class CampTileDetailModel : public TileHolderDetailModel {};

class ResourceTileDetailModel : public TileHolderDetailModel {
public:
    int32_t Tq = 0;          // what is left in the field
    int32_t PtResource = 0;  // as sent; nothing reads it

    // ---- the troop that gathers there ----
    std::string Name;       // its lord's; empty: there is none
    int32_t TroopMax = 0;   // what it can carry
    int32_t Collected = 0;  // what it had gathered when its speed last changed
    int64_t StartTime = 0;
    int64_t ChangeCollectSpdTime = 0;  // 0: it never did
    double DigSpeed = 0;               // in a second
    float SpdBasic = 0;                // without bonuses

    void ParseFrom(const SFSObject& data) override;
};

// A monster's sign, and the effect that comes with it. Live servers may send one.
struct Zodiac : ISFSModel {
    int32_t EffectId = 0;
    std::string Icon, Name, Des;  // a sprite, and two keys of texts

    void ParseFrom(const SFSObject& data) override;
};

class FieldMonsterDetailModel : public TileDetailModel {
public:
    std::string RewardInfo;  // 200001;200002:3;exp:500
    // As sent; nothing reads these two.
    std::string Arm;
    int64_t Point = 0;
    Ref<Zodiac> zodiac;

    void ParseFrom(const SFSObject& data) override;
};
