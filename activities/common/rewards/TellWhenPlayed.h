#pragma once
// A page plays a draw before it shows what he has won. If he leaves meanwhile, or without `show`, a window shows it
// at once.
//
//   TellWhenPlayed(*mActivity, secondsOfASpin, won, {this, [this, won] { ShowWon(won); }});

#include "engine/core/Callback.h"
#include "ui/items/ItemPresenterInfo.h"

class IGameActivity;

void TellWhenPlayed(IGameActivity& event, double seconds, const ItemPresenterInfoList& won, Callback<> show = nullptr);
