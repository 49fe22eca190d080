#pragma once
// What goes over the line between client and game server, so that either end can be written from this page.
//
// The line carries frames, both ways. All numbers are little-endian, all texts UTF-8.
//
//   frame     "KL"   version (1)   kind   size of the rest as uint32   length of the name as uint8   name   object
//
//   kind              from the client                             from the server
//   Login         1   name: the user's game id                    the login succeeded
//                     {"zone": text, "data": login body}          {"data": login reply, may be missing}
//   LoginError    2                                               {"errorCode": int, "errorMessage": text}
//   Logout        3   asks for it                                 the user is logged out
//   Message       4   name: command; its body                     name: command or push; the reply's or push's body
//   PublicMessage 5                                               what is said in the room; name: the words
//                                                                 {"sender": the player, none if it is the server itself,
//                                                                 "params": object}
//   Drop          6                                               name: why the server closes the line: "idle", "kick",
//                                                                 "ban" or another word
//                                                                 {"errorCode": int, "errorMessage": text}, both optional
//   RoomJoin      7                                               the user is in a room: {"users": int}
//   RoomLeave     8   asks for it                                 the user is in no room any more
//   Surroundings  9                                               who and what came, went or changed near the user:
//                                                                 {"removedUsers": [object], "addedUsers", "changedUsers",
//                                                                 "removedItems", "addedItems", "changedItems"}
//
//   object    size of the rest as uint32   number of entries as uint32   entries: length of the key as uint8, type, key,
//             value. No key comes twice.
//   array     the same; entries: type, value
//
//   type      value                                type      value
//    0 null   nothing                               8 string size as uint32, bytes
//    1 bool   uint8, 0 or 1                         9 to 15  arrays of 1 to 7: size in bytes as uint32, values
//    2 byte   uint8                                16        array of 8: size of the rest and count as uint32, values
//    3 short  int16                                17 array, 18 object: as above
//    4 int    int32                                19 class  size as uint32, bytes: read by nobody
//    5 long   int64                                20 text   as 8, for texts of any length
//    6 float  7 double
//
// A frame is at most MaxBytes long and nests at most MaxDepth objects and arrays. A peer that breaks these rules is
// disconnected.

#include "engine/io/Bytes.h"
#include "net/data/SFSObject.h"

enum class SFSKind : uint8_t {
    Login = 1,
    LoginError = 2,
    Logout = 3,
    Message = 4,
    PublicMessage = 5,
    Drop = 6,
    RoomJoin = 7,
    RoomLeave = 8,
    Surroundings = 9
};

struct SFSFrame {
    SFSKind Kind;
    std::string Name;
    SFSObject Data;
};

namespace SFSWire {

constexpr uint8_t Version = 1;
constexpr uint32_t MaxBytes = 32 << 20;
constexpr int MaxDepth = 64;

// Bytes of a value from Null to Double; values of all other types state their size.
constexpr uint32_t Widths[] = {0, 1, 1, 2, 4, 8, 4, 8};

// BoolArray to UtfStringArray stand as far behind the types of their elements.
constexpr int FromElementToArray = static_cast<int>(SFSType::BoolArray) - static_cast<int>(SFSType::Bool);
constexpr SFSType ElementType(SFSType array) {
    return static_cast<SFSType>(static_cast<int>(array) - FromElementToArray);
}

std::string Encode(SFSKind kind, std::string_view name, const SFSObject& data);

// Throws BytesError unless they are one object.
void CheckObject(std::string_view bytes);

// Splits received bytes into frames, whose objects use these bytes without a copy.
class Reader {
public:
    void Feed(std::string bytes);
    std::optional<SFSFrame> Next();  // throws BytesError: the line is of no more use
    bool IsInFrame() const { return mDone < mBuffer->text.size(); }

private:
    Ref<SFSBytes> mBuffer = Make<SFSBytes>("");
    size_t mDone = 0;  // where the next frame begins
};

}  // namespace SFSWire
