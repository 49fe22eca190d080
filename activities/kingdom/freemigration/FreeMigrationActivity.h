#pragma once
// "New Horizons": while it runs, a city may move to one of some other kingdoms for good, for a number of items that
// depends on the kingdom.

#include "activities/framework/GameActivity.h"

namespace FreeMigration {

class FreeMigrationModel : public DefaultActivityInfo {
public:
    int32_t ItemId = 0;
    ReactiveProperty<int64_t> ItemNum;  // what the move takes; 0 until the price of a kingdom was told
    std::vector<int32_t> ServerList;

    void ParseFrom(const SFSObject& data) override;
};

class FreeMigrationActivity : public GameActivity<FreeMigrationModel> {
public:
    using GameActivity::GameActivity;

    void SendPanelCmd(Callback<> callback);
    void SendCalculateCmd(int32_t id, Callback<> callback);
    // To that kingdom's map, where he picks the place. It outlives the page, which closes on the way.
    void Migrate(int32_t serverId);

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;

private:
    void Ask(Command command, Callback<> callback);
};

}  // namespace FreeMigration
