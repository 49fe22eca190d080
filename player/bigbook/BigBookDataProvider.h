#pragma once
// The intelligence book: heroes, robots, skins and planes yield points, which unlock the book's skills. It is reached
// through the buildings' data provider.

#include "config/types/ResourceType.h"
#include "engine/core/Callback.h"
#include "net/data/SFSObject.h"

enum class EnumBigBookResType { Hero = 0, Robot = 1, Skin = 2, Air = 3 };

struct BigBookCategory {
    EnumBigBookResType Type;
    // The tables list its skills as research of a plane with this id, but there is no such plane.
    int32_t PlaneId;
    EnumWorldResourceType Resource;
    const char *BulbKey, *Sprite, *Name, *Desc, *Title, *SkillButton, *CollectHelp;

    static const std::array<BigBookCategory, 4> All;
    static const BigBookCategory& Of(EnumBigBookResType type) { return All.at(static_cast<size_t>(type)); }
};

// One thing of a category.
struct BigBookGainCellModel {
    enum class CellShowType { Gain = 0, Book_Complete = 1, Book_Not_Complete = 2 };
    BigBookGainCellModel(const SFSObject& data, EnumBigBookResType resType, CellShowType showType);

    CellShowType ShowType;
    EnumBigBookResType ResType;
    std::string SpecId;
    int32_t Level = 0;                        // of one that he doesn't own: the highest
    int32_t HasGainNum = 0, TotalResNum = 0;  // points that it has yielded, and can yield in all
    bool HasOwn = true;

    int32_t Id() const;
};

struct BigBookGainModel {
    EnumBigBookResType ResType{};
    int64_t TotalResNum = 0;                       // points that he has to spend
    int32_t GainNum = 0;                           // those that he has just got
    std::vector<BigBookGainCellModel> CellModels;  // what has yielded them
    void ParseFrom(const SFSObject& data, EnumBigBookResType resType);
};

struct BigBookCollectModel {
    EnumBigBookResType ResType{};
    std::vector<BigBookGainCellModel> CompleteModels, NotCompleteModels;
    void ParseFrom(const SFSObject& data, EnumBigBookResType resType);
};

struct BigBookDataModel {
    std::array<bool, 4> Bulbs{};  // by category: it has news
    BigBookGainModel GainModel;   // both of the category that was asked for last
    BigBookCollectModel CollectModel;
};

struct Message_Init {};  // the bulbs have come

class BigBookDataProvider : public Counted {
public:
    BigBookDataModel Data;

    void SendInitCmd();                                                  // asks for the bulbs
    void SendGainCmd(EnumBigBookResType resType, Callback<> action);     // asks for the GainModel
    void SendCollectCmd(EnumBigBookResType resType, Callback<> action);  // asks for the CollectModel

    // ---- for the research of planes, which holds the skills ----
    static bool IsBigBookResType(int32_t planeId);  // a category's, not that of a real plane
    static int32_t ResTypeToPlaneId(EnumBigBookResType resType) { return BigBookCategory::Of(resType).PlaneId; }
    static EnumBigBookResType PlaneIdToResType(int32_t planeId);  // the heroes', unless it is another's
    static EnumWorldResourceType PlaneIdToWorldResType(int32_t planeId) {
        return BigBookCategory::Of(PlaneIdToResType(planeId)).Resource;
    }
    void SendSkillDataInitCmd(Callback<SFSObject> onResponse);
    void SendSkillUpgradeCommand(const std::string& scienceId, Callback<> viewCallBack);
};
