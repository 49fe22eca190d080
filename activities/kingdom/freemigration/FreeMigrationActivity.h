#pragma once
// "New Horizons": while it runs, a city may move to certain other kingdoms for good. The price in items depends on the
// kingdom.

#include "activities/framework/GameActivity.h"

namespace FreeMigration {

class FreeMigrationModel : public DefaultActivityInfo {
public:
    int32_t ItemId = 0;
    ReactiveProperty<int64_t> ItemNum;  // price of the move; 0 until the server has sent it
    std::vector<int32_t> ServerList;

    void ParseFrom(const SFSObject& data) override;
};

class FreeMigrationActivity : public GameActivity<FreeMigrationModel> {
public:
    using GameActivity::GameActivity;

    void SendPanelCmd(Callback<> callback);
    void SendCalculateCmd(int32_t id, Callback<> callback);  // requests the price of a move to that kingdom
    // Opens that kingdom's map, where he picks the place. The event does this, as the page closes on the way.
    void Migrate(int32_t serverId);

private:
    void SendAndParse(Command command, Callback<> callback);
};

}  // namespace FreeMigration
