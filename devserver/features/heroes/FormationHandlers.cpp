#include "devserver/DevHandlers.h"

void AddFormationHandlers(DevServer& server) {
    server.Handle("save.formation.information", [](DevPlayer& player, const SFSObject& body) -> DevValue {
        const SFSArray formations = body.GetSFSArray("fi");
        if (formations) player["fi"] = formations;
        return {{"fi", player["fi"]}};
    });
}
