/*
 * Looks a host up on a detached thread and hands the result over through a record that both sides
 * own. The thread fills addresses and error first and sets the atomic flag last, so whoever has
 * seen IsDone return true may read both without a lock.
 */
#include "engine/net/NameLookup.h"

#include <netdb.h>

#include <atomic>
#include <cstring>
#include <thread>

struct NameLookup::Record {
    std::string host, port, error;
    std::vector<HostAddress> addresses;
    std::atomic<bool> done = false;

    void Run() {
        addrinfo wanted{}, *found = nullptr;
        // Without a socket type, getaddrinfo would list the same address once for each kind of
        // socket.
        wanted.ai_socktype = SOCK_STREAM;
        const int failure = getaddrinfo(host.c_str(), port.c_str(), &wanted, &found);
        if (failure) error = gai_strerror(failure);
        for (addrinfo* each = found; each; each = each->ai_next) {
            HostAddress address{{}, each->ai_addrlen};
            std::memcpy(&address.bytes, each->ai_addr, each->ai_addrlen);
            addresses.push_back(address);
        }
        if (found) freeaddrinfo(found);
        done = true;
    }
};

NameLookup::NameLookup(const std::string& host, int port) : record(std::make_shared<Record>()) {
    record->host = host;
    record->port = std::to_string(port);
    // No job for the Workers: the program's end would wait for it.
    std::thread([record = record] { record->Run(); }).detach();
}

bool NameLookup::IsDone() const { return record->done; }
const std::vector<HostAddress>& NameLookup::Addresses() const { return record->addresses; }
const std::string& NameLookup::Error() const { return record->error; }
