#pragma once
// A plane, and what is researched for planes.

#include "config/PlaneTables.h"

class AirplaneInfo : public Counted {
public:
    int32_t PlaneId = 0;
    struct {
        int32_t AirplanePower = 0, Star = 0;
    } SyncInfo;
};

struct AfScienceModel : Counted {
    Ptr<const Air_Force_ScienceConfigLine> Config;
    int32_t Level = 0;
};

// One line of a tree of research.
struct AfTechLineInfo {
    int32_t LineIndex = 0;
    std::vector<int32_t> ScienceIds;
    void AddScienceId(int32_t id) { ScienceIds.push_back(id); }
};
