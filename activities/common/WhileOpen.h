#pragma once
// For what an event does by itself, as a countdown ends or a new day begins:
//
//   mRefresh->AskAt(model.RefreshTime, WhileOpen(mActivity, {mActivity, &CamelStore::SendGetCmd}));
//
// Once the event has ended, nothing more is asked: the server would refuse, and he would be told so each time.

#include "engine/core/Callback.h"

class IGameActivity;

Callback<> WhileOpen(const Ref<IGameActivity>& event, const Callback<>& ask);
