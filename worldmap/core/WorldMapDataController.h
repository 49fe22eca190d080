#pragma once
// Keeps the world map up to date with the server: enters the world, and requests tiles as the view moves.

#include "engine/math/Vector.h"
#include "worldmap/core/WorldMapSystem.h"

class SFSCommand;
struct WorldGetTileDataCommand;

class WorldMapDataController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    // Seconds since the start, for reports only.
    double LastEnterWorldRequestTime = 0, LastEnterWorldResponseTime = 0;
    // The monster on which he has just begun a rally, until that has appeared in the alliance's chat; -1: none.
    int64_t RallyTargetLocationId = -1;

    // Requests a place in the world first if the player's city has none. One of the last two callbacks runs, once. None
    // runs if the map was left or entered again meanwhile.
    void RequestEnterWorld(int32_t battleFieldId, RapidVector2Int position, Callback<> preResponse,
                           Callback<> enterCallback, Callback<> timeoutCallback);
    bool ParsePushInit(const SFSObject& data);  // data from the login; returns whether they include a world
    // Asks the server for the tiles there, once the view has moved far enough.
    void ProcessLogicCenterChanged(Vector2 localCenter, bool forceRefresh);
    void ProcessResume();  // after a short absence of the player: requests the map again
    void EnterAgain();     // after a short loss of the line, if he looks at the map
    // Works only while he looks at the battle field on which he is; else the callback never runs.
    void SendGetSingleTileDataCommand(RapidVector2Int position, Callback<> onReceiveCommand = nullptr);
    void RequestMarkers(Callback<SFSObject> onReply);  // what the mini-map marks (MiniMapModel)
    void SendGetPlayerCurrentPosDataCommond();         // the tile of his own city
    void OnWorldGetResponse(const SFSObject& data);

    void AddPushCommandHandler();  // WorldPushes.cpp
    void RequestAllianceWars();
    int32_t GetMonsterCrusadeAppend(int32_t monsterID) const;  // how many attacks one march makes on it

protected:
    void OnSendToBack() override { ++mLastEnterNumber; }

private:
    struct EnterRequest;

    Ref<SFSCommand> MakeEnterCommand(const EnterRequest& request, int32_t battleFieldId);
    void OnEntered(const EnterRequest& request, const SFSObject& reply);
    void OnEnterFailed(const EnterRequest& request);
    void ProcessEnterWorldResponse(const SFSObject& data);
    bool ParseWorldBlocks(const SFSObject& data);
    void ParseMarches(const SFSObject& data);
    void RequestTiles(const Ref<WorldGetTileDataCommand>& command, Callback<> onAnswered);
    bool IsMapShown() const;
    void ReceiveAllianceWarsResponse(const SFSObject& data);

    // The last request for tiles. The next one tells the server of it. Live servers may use that.
    struct WorldMapDataRequestContext {
        static constexpr RapidVector2Int Nowhere{99999, 99999};
        int32_t LastRequestTimeStamp = 0;  // world seconds
        RapidVector2Int LastRequestLogicCenter = Nowhere;
        void Update(RapidVector2Int logicCenter);
    } mRequestContext;
    // Counts the requests to enter: only the last one's reply is heard, and none once he has left.
    int32_t mLastEnterNumber = 0;
};
