#pragma once
// What a file in devserver/features/ includes. It defines one function, and has a line in DevHandlers.cpp:
//
//   void AddMailHandlers(DevServer& server) {
//       server.Handle("mail.reward", [](DevPlayer& player, const SFSObject& body) -> DevValue {
//           DevValue& mail = player["mails"].Get("uid", body.GetUtfString("uid"));
//           return {{"reward", player.Give(FromRecords(std::exchange(mail["reward"], {})))}};
//       });
//   }

#include <utility>

#include "devserver/DevServer.h"

void AddDevHandlers(DevServer& server);
