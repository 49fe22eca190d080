#pragma once
// Asks the server for the nearest tile of a kind:
//
//   const auto find = Make<WorldFindMonsterCommand>(EnumTileType::FieldMonster, level);
//   find->MonsterType = 4;
//   find->Send({this, [](const SFSObject& reply) {
//                   if (const int64_t place = FindResultModel::FoundOrTold(reply)) GoTo(place);
//               }});

#include "net/SFSCommand.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/TileType.h"

struct WorldFindMonsterCommand : SFSCommand {
    explicit WorldFindMonsterCommand(EnumTileType dataType, int32_t level = 0)
        : SFSCommand("monster.find"), DataType(dataType), Level(level) {
        LeadsOn = true;
    }
    void OnConstructBody(SFSObject& body) override {
        body.PutInt("t", static_cast<int32_t>(DataType));
        body.PutInt("rt", ResType);
        if (MonsterType > 0) body.PutInt("ft", MonsterType);
        body.PutInt("l", Level);
        if (Al) body.PutBool("al", true);
        if (Cb) body.PutBool("cb", true);
    }

    EnumTileType DataType;
    int32_t ResType = 0;      // a resource as the map numbers it (EnumResItemType)
    int32_t MonsterType = 0;  // 0 strays, 1 common, 2 elite, 3 veterans, 4 champions, 7 the Nian
    int32_t Level;
    bool Al = false;  // the tutorial asks, or an item's window. Live servers may choose differently then
    bool Cb = false;  // a goblin
};

struct FindMonsterModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override {
        data.Take("resLevel", ResLevel).Take("level", Level).Take("pointItem", PointItem);
        data.Take("id", Id).Take("type", Type);
    }

    int64_t Id = 0;  // its location id
    // As sent; nothing reads these.
    int32_t ResLevel = 0, Level = 0, Type = 0;
    std::string PointItem;
};

struct FindResultModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override { data.Take("find_monster", FindMonsters); }

    RefList<FindMonsterModel> FindMonsters;  // the first counts

    static int64_t FirstFound(const SFSObject& reply) {  // 0: there is none
        const auto result = Make<FindResultModel>();
        result->ParseFrom(reply);
        return result->FindMonsters.empty() ? 0 : result->FindMonsters.front()->Id;
    }
    static int64_t FoundOrTold(const SFSObject& reply) {  // tells him if there is none
        const int64_t place = FirstFound(reply);
        if (place <= 0) ToastOf(161394);  // "There is no such target nearby."
        return std::max<int64_t>(place, 0);
    }
};
