#pragma once
// The game server's side over HTTP: the server list, the server's status, the features' pages, and reports that it only
// takes.

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "devserver/DevFaults.h"
#include "engine/net/ByteLine.h"
#include "engine/net/Web.h"

class DevServer;

class DevWeb {
public:
    explicit DevWeb(DevServer& server) : mServer(server) {}

    void Take(const std::shared_ptr<WebTransfer>& transfer);  // a request of this program, which needs no connection
    void Listen(int32_t port);
    int32_t Port() const { return mListener->Port(); }  // only while it listens
    void Update();                                      // answers requests over real connections

private:
    struct Connection {
        std::unique_ptr<ByteLine> line;
        std::string received;
    };

    WebReply Answer(const WebRequest& request, const DevAnswer& how);
    WebReply ServerPage(const std::string& name, const DevAnswer& how);
    WebReply FeaturePage(const std::string& name, const WebRequest& request, const DevAnswer& how);
    bool AnswerOver(Connection& connection);  // false: its request hasn't come yet

    DevServer& mServer;
    std::unique_ptr<LineListener> mListener;
    std::vector<Connection> mConnections;
};
