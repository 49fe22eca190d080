#pragma once
// The services used before the game servers: one tells on which server an account plays, the other its status.

#include "app/KelBaseSystem.h"
#include "engine/core/SafeAction.h"
#include "login/LoginError.h"
#include "net/HttpRequest.h"

class LoginSystem;
struct GameServerInfo;

class GetServerListController : public KelSystemController<LoginSystem> {
public:
    using KelSystemController::KelSystemController;

    SafeAction<> OnGetServerInfo;  // the selected server has been set
    SafeAction<ServerStatusError> OnError;
    void RequestGetServerList();

private:
    void HandleGetServerList(const Net::HttpResponse& response);
    void HandleAnswer(const JsonValue& json);
    void TryAgain(const std::string& error);
    void OnUnreadable(const std::exception& error);

    int32_t mRequests = 0;  // of this series; each goes to the next address
};

class GetServerStatusController : public KelSystemController<LoginSystem> {
public:
    using KelSystemController::KelSystemController;

    SafeAction<ServerStatusError> OnError;
    void RequestGetServerStatus();

private:
    void HandleGetServerStatus(const Net::HttpResponse& response);
};
