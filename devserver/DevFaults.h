#pragma once
// How a test makes the game server slow, silent or wrong. DevMood.h does so for all commands at once.
//
//   server->Answer("mail.delete", {.delay = 3});    the next reply to this command takes 3 seconds

#include <cstdint>
#include <deque>
#include <map>
#include <string>
#include <vector>

// How the next answer to a command, or to a web request ("gsl", "gss", "notice.php"), goes wrong.
struct DevAnswer {
    double delay = 0;                  // seconds; later answers overtake it
    int32_t times = 1;                 // 0: never, 2: twice
    std::string errorCode;             // sent in place of the reply; for a web request a number
    bool cut = false;                  // half of it is sent, then the connection ends
    std::string drop;                  // the connection ends, with this reason
    std::vector<std::string> without;  // optional keys that a command's reply leaves out
};

enum class DevReach { Open, Silent, Refused };  // what new connections from this program meet

class DevFaults {
public:
    void Answer(const std::string& name, DevAnswer answer) { mPlanned[name].push_back(std::move(answer)); }
    void AnswerWell() { mPlanned.clear(); }  // cancels the planned answers
    DevReach Reach = DevReach::Open;

    DevAnswer NextAnswer(const std::string& name);  // for the server: takes the one that is planned, or a good one

private:
    std::map<std::string, std::deque<DevAnswer>> mPlanned;
};
