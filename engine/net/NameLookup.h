#pragma once
// Looks up a host's addresses in the background, as the system may take long for it.

#include <sys/socket.h>

#include <memory>
#include <string>
#include <vector>

struct HostAddress {
    sockaddr_storage bytes;
    socklen_t size;
};

class NameLookup {
public:
    NameLookup(const std::string& host, int port);
    bool IsDone() const;
    // Once done. None: the error says why.
    const std::vector<HostAddress>& Addresses() const;
    const std::string& Error() const;

private:
    struct Record;
    std::shared_ptr<Record> record;  // the worker's as well
};
