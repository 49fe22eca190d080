/*
 * Tries lines, web exchanges and pings against servers on this machine, polling with RunUntil
 * because nothing blocks. For lines the polled condition also does the work: its Receive and
 * Accept calls move the bytes on, so both ends must be asked in turn.
 */
#include "devserver/ContentServer.h"
#include "engine/io/Files.h"
#include "engine/net/Ping.h"
#include "engine/net/Web.h"
#include "engine/test/EngineTest.h"

namespace {

class EngineNetTest : public EngineTest {};

TEST_F(EngineNetTest, LinesCarryBytesBothWaysAndEnd) {
    auto listener = ByteLines::Listen(0);
    std::unique_ptr<ByteLine> client = ByteLines::Open("localhost", listener->Port()), server;
    client->Send("early");
    // 3 << 20 is 3,145,728 bytes, too many to expect in one Receive, so the client gathers them
    // piece by piece.
    const std::string large(3 << 20, 'x');
    std::string atServer, atClient;
    RunUntil([&] {
        client->Receive();
        if (!server) server = listener->Accept();
        if (server) atServer += server->Receive();
        return atServer == "early";
    });
    server->Send(large);
    RunUntil([&] {
        // The result is dropped: the call is here because Receive also sends what still waits.
        server->Receive();
        atClient += client->Receive();
        return atClient.size() == large.size();
    });
    EXPECT_EQ(atClient, large);
    server->Send("last words");
    // Closing this end straight after Send checks that waiting bytes still arrive before the
    // client turns Closed.
    server = nullptr;
    RunUntil([&] {
        atClient = client->Receive();
        return !atClient.empty();
    });
    EXPECT_EQ(atClient, "last words");
    RunUntil([&] {
        client->Receive();
        return client->GetState() == ByteLine::State::Closed;
    });
    EXPECT_EQ(client->Error(), "");

    // Noted before the listener goes, so that the next line meets a port where nobody listens any
    // more.
    const int port = listener->Port();
    listener = nullptr;
    std::unique_ptr<ByteLine> refused = ByteLines::Open("localhost", port);
    RunUntil([&] {
        refused->Receive();
        return refused->GetState() == ByteLine::State::Closed;
    });
    EXPECT_EQ(refused->Error(), "Connection refused");
}

TEST_F(EngineNetTest, ExchangesReportAnswersAndFailures) {
    std::unique_ptr<ByteLine> caller;  // says nothing, and hangs up after the end of the server
    ContentServer server;
    // The port follows the last colon; the first belongs to the URL's scheme.
    caller = ByteLines::Open("localhost", std::stoi(server.Url().substr(server.Url().rfind(':') + 1)));
    RunUntil([&] {
        caller->Receive();
        return caller->GetState() == ByteLine::State::Open;
    });
    server.Set("/there", {"hello"});
    server.Set("/silent", {.body = "unsaid", .sent = 0, .stalls = true});
    const std::string file = Files::DataFolder() + "/picture";
    Files::Write(file, "pixels");
    WebRequest post{.url = server.Url() + "/there", .post = true, .headers = {{"X-One", "1"}}};
    SetParts(post, {{"name", "value", "", ""}, {"file", "bytes", "a.png", "image/png"}});
    WebExchange there(post), missing({.url = server.Url() + "/missing"}), local({.url = "file://" + file});
    WebExchange nobody({.url = "http://127.0.0.1:1/"}), silent({.url = server.Url() + "/silent", .timeout = 1});
    RunUntil(
        [&] { return there.IsDone() && missing.IsDone() && nobody.IsDone() && local.IsDone() && silent.IsDone(); });
    EXPECT_EQ(there.Reply().status, 200);
    EXPECT_EQ(there.Reply().body, "hello");
    EXPECT_NE(server.LastHeader("/there").find("X-One: 1\r\nContent-Type: multipart/form-data; boundary="),
              std::string::npos);
    EXPECT_EQ(missing.Reply().status, 404);
    EXPECT_EQ(missing.Reply().error, "");
    EXPECT_EQ(local.Reply().body, "pixels");
    EXPECT_NE(nobody.Reply().error, "");
    // This is libcurl's own text, which Perform passes on; the one second set above replaces the
    // default of 60.
    EXPECT_EQ(silent.Reply().error, "Timeout was reached");
}

TEST_F(EngineNetTest, PingMeasuresAHostThatAnswers) {
    auto listener = ByteLines::Listen(0);
    Ping ping("127.0.0.1", listener->Port()), dead("127.0.0.1", 1);
    // Only ping is waited for: a line that is refused never turns Open, so waiting for dead would
    // not end.
    RunUntil([&] { return ping.IsDone(); });
    EXPECT_GE(ping.Milliseconds(), 0);
    EXPECT_FALSE(dead.IsDone());
}

}  // namespace
