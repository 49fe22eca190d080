/*
 * Reduces a command to one number and turns that into its signature. SumOf and DigestOf call each
 * other down through nested objects and lists, adding the bytes of keys to the values.
 * GetCommandDigest appends the sum to the command's name, takes the MD5 and encodes it with the
 * key from GetSIByKey. As it is a sum, the order of the entries makes no difference.
 */
#include "net/data/SFSDataDigest.h"

#include "engine/io/Md5.h"
#include "foundation/utils/EncryptUtils.h"
#include "login/session/SessionSystem.h"
#include "net/NetConfig.h"

namespace {

int64_t DigestOf(const SFSValue& value, bool withTexts);

template <class Container>
int64_t SumOf(const Container& container, bool withTexts) {
    int64_t sum = 0;
    // An object with the Int 5 under "a" gives 97 + 5 = 102. List elements have no key, which adds
    // 0.
    for (const SFSValue& each : container)
        if (each.Key() != SFSDataDigest::SKIP_SFS_KEY)
            sum += SFSDataDigest::GetStringDigest(each.Key()) + DigestOf(each, withTexts);
    return sum;
}

int64_t DigestOf(const SFSValue& value, bool withTexts) {
    switch (value.Type()) {
        case SFSType::Bool:
        case SFSType::Byte:
        case SFSType::Int:
        case SFSType::Long: return value.ToLong();
        // Without texts the value adds nothing, but its key still counts.
        case SFSType::UtfString: return withTexts ? SFSDataDigest::GetStringDigest(value.ToUtfString()) : 0;
        case SFSType::Object: return SumOf(value.As<SFSObject>(), withTexts);
        case SFSType::BoolArray:
        case SFSType::IntArray:
        case SFSType::LongArray:
        case SFSType::UtfStringArray:
        case SFSType::Array: return SumOf(value.Elements(), withTexts);
        default: return 0;  // also for shorts, fractions and lists of bytes, as the server has it
    }
}

}  // namespace

int64_t SFSDataDigest::GetStringDigest(std::string_view str) {
    int64_t sum = 0;
    // The cast makes bytes above 127 count as positive on platforms where char is signed too.
    for (const char each : str) sum += static_cast<uint8_t>(each);
    return sum;
}

int64_t SFSDataDigest::GetObjectDigest(const SFSObject& data, bool withTexts) { return SumOf(data, withTexts); }

std::string SFSDataDigest::GetSIByKey() {
    const auto& secrets = NetConfig::Instance().Secrets;
    std::string key = secrets.SIG_KEY;
    // Root_key repeats if it is shorter: with three bytes, index 5 uses byte 2. The check for an
    // empty one also keeps % from dividing by zero.
    for (size_t i = 0; i < key.size() && !secrets.Root_key.empty(); ++i)
        key[i] ^= secrets.Root_key[i % secrets.Root_key.size()];
    return key;
}

std::string SFSDataDigest::GetCommandDigest(const std::string& cmdName, const SFSObject& cmdBody, bool withTexts) {
    const std::string text = cmdName + std::to_string(GetObjectDigest(cmdBody, withTexts));
    return EncryptUtils::EncodeStr(Md5Text(text), GetSIByKey());
}

std::string SFSDataDigest::GetCommandDigest(const std::string& cmdName, const SFSObject& cmdBody) {
    const Ptr<SessionSystem> session = HasSystems() ? Systems().Session() : nullptr;
    // Without systems or a session, texts are left out.
    return GetCommandDigest(cmdName, cmdBody, session && session->LoginSessioner().CheckCommandStringValue);
}
