#pragma once
// The rows of a ranking, over a list of the view that shows it.

#include "player/ranks/RankSystem.h"
#include "ui/core/UIObject.h"

class RankListTableView : public UIItem {
public:
    void SetRankData(const Ref<IDetailRanking>& ranking) { Unbuilt(); }
};
