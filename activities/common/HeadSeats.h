#pragma once
// The heads and names of a team's players, in a row with its free places. It is bound over a node 136 high:
//
//   node("mSeats", mSeats);                                          mSeats = h136
//   mSeats->OnSeat = {this, &TeamView::OnSeat};
//   mSeats->ShowSeats(team.MaxMember, players);

#include "ui/core/UIObject.h"

struct SeatedPlayer {
    std::string Uid, Name;
    int32_t PicVer = 0;
};

class HeadSeats : public UIItem {
public:
    Callback<int32_t> OnSeat;  // the place that was pressed, from 0: taken or free
    void ShowSeats(int32_t places, const std::vector<SeatedPlayer>& players);
};
