#pragma once
// How far the player has come in the short campaign, and the map of its chapters.

#include "app/KelBaseSystem.h"
#include "battle/campaign/RTSGameLevelData.h"
#include "engine/reactive/Subject.h"

class RTSPlugSystem;

class RTSPlugGameContainer : public KelSystemController<RTSPlugSystem> {
public:
    using KelSystemController::KelSystemController;
    static constexpr int32_t PASS_INDEX = -1;  // the position after he has won everything

    int32_t CurPos = PASS_INDEX, CurChapter = 0, MaxPosInChapter = 0;
    int32_t RewardTime = 0, RefreshGapTime = 0;  // of the rewards that gather here, in seconds; nothing reads them yet
    RefList<RTSDynamicGameLevelData> GameLevelData;  // of this chapter
    Subject<> GetInfoSuccess;

    void SendGetInfoCmd();
    Ptr<RTSDynamicGameLevelData> GetGameLevelDataById(int32_t id) const;
    Ptr<RTSDynamicGameLevelData> GetGameLevelDataByCurPos() const;

private:
    void ParseFrom(const SFSObject& data);
};

enum class RTSPlugMapStatus { New = 1, Ing = 2, Pass = 3 };  // New: still closed; Ing: he can fight there now
const char* RTSPlugIconOf(RTSPlugMapStatus status);          // the sprite of a chapter or a level

struct RTSPlugMapItemModel : ISFSModel {
    int32_t ChapterId = 0;
    RTSPlugMapStatus Status = RTSPlugMapStatus::New;
    std::string NameKey;
    void ParseFrom(const SFSObject& data) override;
};

class RTSPlugMapContainer : public KelSystemController<RTSPlugSystem> {
public:
    using KelSystemController::KelSystemController;
    static constexpr int32_t MaxChapter = 11;  // the last one; the game server has as many

    RefList<RTSPlugMapItemModel> Models;
    Subject<> Changed;
    bool IsJumpNextChapter = false;  // he has just won the last level of one, and another follows

    void CmdGetPanelData();
    void CheckJumpMap();  // shows the map if he has just won a chapter
};
