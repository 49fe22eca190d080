/*
 * Builds a zip archive from a folder in memory, and unpacks one into a folder, with an optional
 * password. Packing grows two strings side by side, the entries with their data and the listing
 * that points back into them, and joins them with a closing record at the end. Unpacking lets
 * ZipFile read the listing, then finds, decrypts, inflates and checks the data of an entry itself.
 * Both directions share one cipher and one checksum.
 */
#include "towerdefence/game/update/ZipHelper.h"

#include <zlib.h>

#include <filesystem>

#include "assets/resources/ZipFile.h"
#include "engine/core/Random.h"
#include "engine/io/Bytes.h"
#include "engine/io/Deflate.h"
#include "engine/io/Files.h"
#include "engine/text/Parse.h"
#include "engine/time/DateTime.h"
#include "towerdefence/game/entry/Main.h"

namespace TD::ZipHelper {
namespace {

namespace fs = std::filesystem;
constexpr uint16_t isEncrypted = 1, hasUtf8Name = 1 << 11, zipVersion = 20, deflatedMethod = 8;
constexpr size_t saltLength = 12;

uint32_t CrcOf(std::string_view bytes) {
    return static_cast<uint32_t>(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

// A bare table step, without the inversions that zlib's crc32 makes at the start and the end, so
// that function can't replace it. The shift binds tighter than the xor.
uint32_t NextCrc(uint32_t crc, uint32_t byte) { return get_crc_table()[(crc ^ byte) & 0xff] ^ crc >> 8; }

// The format's traditional cipher. Its keys change with each byte of the password and of the plain text.
struct ZipKeys {
    // Each run starts from these fixed values, so equal passwords give equal keys. It is the salt
    // ahead of the data that makes the results differ.
    uint32_t first = 0x12345678, second = 0x23456789, third = 0x34567890;

    // The order counts: second needs the low byte of the new first, and third the top byte of the
    // new second. The arithmetic relies on wrapping at 32 bits.
    void Take(uint8_t plain) {
        first = NextCrc(first, plain);
        second = (second + (first & 0xff)) * 134775813 + 1;
        third = NextCrc(third, second >> 24);
    }
    // Leaves the keys alone, so a Take must follow for each byte. Only bits 8 to 15 of the product
    // matter, and wrapping at 32 bits doesn't change those.
    uint8_t Mask() const {
        const uint32_t key = third | 2;
        return static_cast<uint8_t>((key * (key ^ 1)) >> 8);
    }
};

std::string Cipher(std::string bytes, const std::string& password, bool encrypts) {
    ZipKeys keys;
    for (char each : password) keys.Take(each);
    for (char& each : bytes) {
        const char before = each;
        each = static_cast<char>(each ^ keys.Mask());
        // The keys follow the plain text in both directions: when encrypting that is the byte
        // before the xor, when decrypting the one after it.
        keys.Take(encrypts ? before : each);
    }
    return bytes;
}

// The type of each number sets its width, so the callers' casts are part of the format: 0u in the
// closing record fills two fields of two bytes.
template <class... Numbers>
std::string ZipFields(Numbers... numbers) {
    ByteWriter out;
    (out.Write(numbers), ...);
    return out.bytes;
}

// The date is in the upper 16 bits and the time in the lower, with seconds halved to fit five
// bits. 5 March 2024, 13:45:58 gives the year 44, month 3 and day 5, then 13, 45 and 29.
uint32_t ZipStampOfNow() {
    const DateTime now = DateTime::LocalNow();
    return static_cast<uint32_t>((now.GetYear() - 1980) << 25 | now.GetMonth() << 21 | now.GetDay() << 16 |
                                 now.GetHour() << 11 | now.GetMinute() << 5 | now.GetSecond() / 2);
}

std::string Encrypted(const std::string& data, uint32_t crc, const std::string& password) {
    std::string salt = ZipFields(Random::Next(), Random::Next()).substr(0, saltLength);
    salt.back() = static_cast<char>(crc >> 24);  // other programs recognize a wrong password by it
    return Cipher(salt + data, password, /*encrypts=*/true);
}

std::string CompressTraversal(const std::string& directory, const std::string& password) {
    const uint32_t stamp = ZipStampOfNow();
    const uint16_t flags = hasUtf8Name | (password.empty() ? 0 : isEncrypted);
    const std::vector<Files::Found> files = Files::FilesIn(directory, /*withSubfolders=*/true);
    std::string entries, listing;
    for (const Files::Found& file : files) {
        // A file that can't be read makes value() throw, which gives up the whole archive rather
        // than leaving that file out.
        const std::string name = fs::path(file.path).lexically_relative(directory),
                          plain = Files::Read(file.path).value();
        // Sizes and offsets are stored in 32 bits and the number of files in 16, so larger amounts
        // wouldn't fit their fields.
        if (plain.size() + entries.size() > INT32_MAX || files.size() > UINT16_MAX)
            throw std::overflow_error("too much for an archive");
        const uint32_t crc = CrcOf(plain);
        std::string data = Deflate(plain);
        // Compresses first, as encrypted bytes hardly shrink. The facts come after this, since the
        // stored size must include the 12 bytes of salt.
        if (!password.empty()) data = Encrypted(data, crc, password);
        const std::string facts = ZipFields(zipVersion, flags, deflatedMethod, stamp, crc, uint32_t(data.size()),
                                            uint32_t(plain.size()), uint16_t(name.size()), /*extraLength=*/uint16_t(0));
        // The ten bytes between are a comment's length, a disk and attributes, of which it has none.
        listing += "PK\1\2" + ZipFields(zipVersion) + facts + std::string(10, '\0') +
                   ZipFields(uint32_t(entries.size())) + name;
        // Must come after the listing's line, which takes the length of the entries so far as this
        // entry's offset.
        entries += "PK\3\4" + facts + name + data;
    }
    const auto count = static_cast<uint16_t>(files.size());
    return entries + listing + "PK\5\6" +
           ZipFields(0u, count, count, uint32_t(listing.size()), uint32_t(entries.size()), uint16_t(0));
}

std::string ContentOf(std::string_view archive, const ZipEntry& entry, const std::string& password) {
    ByteReader in(archive);
    // The entry's own header: its extra fields may be longer or shorter than those in the listing. Its flags stand at
    // byte 6, and the lengths of its name and of these fields at its end, byte 26.
    in.Skip(size_t{entry.HeaderOffset} + 6);
    const auto flags = in.Read<uint16_t>();
    // Reading the flags ended at byte 8, so 18 more bytes lead to the two lengths at byte 26.
    in.Skip(26 - 8);
    const size_t nameLength = in.Read<uint16_t>(), extraLength = in.Read<uint16_t>();
    in.Skip(nameLength + extraLength);
    std::string data(in.Take(entry.CompressedSize));
    // The salt goes only after decrypting, because the keys for the data depend on it.
    if (flags & isEncrypted) data = Cipher(std::move(data), password, /*encrypts=*/false).substr(saltLength);
    if (entry.Deflated) data = Inflate(data, entry.OriginalSize);
    // The salt's last byte isn't compared, so a wrong password shows up here, unless inflating has
    // failed before.
    if (CrcOf(data) != entry.Crc32) throw BytesError(entry.Name + " is damaged, or has another password");
    return data;
}

void Unpack(const std::string& archive, const fs::path& directory, const std::string& password, bool overWrite) {
    ZipFile zip(Make<MemoryStream>(archive));
    if (zip.LoadHeader() != ZipFile::EnumErrorCode::NoError) throw BytesError("it is no zip archive");
    for (ZipEntry& entry : zip.GetFileEntries()) {
        // Comes before the path is built, as a backslash separates folders only on Windows.
        std::ranges::replace(entry.Name, '\\', '/');
        const fs::path name = fs::path(entry.Name).lexically_normal(), target = directory / name;
        // Normalizing first brings hidden steps upwards to the front: "a/../../b" becomes "../b"
        // and is skipped without a message.
        if (name.empty() || name.is_absolute() || *name.begin() == "..") continue;
        if (entry.IsDirectory())
            fs::create_directories(target);
        else if ((overWrite || !Files::Exists(target)) && !Files::Write(target, ContentOf(archive, entry, password)))
            throw std::runtime_error(target.string() + " can't be written");
    }
}

void Refuse(const char* reason) {
    LogHelper::Write(reason);
    throw std::invalid_argument(reason);
}

}  // namespace

std::optional<std::string> CompressDirectoryBytes(const std::string& directory, const std::string& password) {
    if (!fs::is_directory(directory)) throw std::invalid_argument("No such folder");
    try {
        return CompressTraversal(directory, password);
    } catch (const std::exception& error) {
        LogHelper::Write(error.what());
        return {};
    }
}

void CompressDirectory(const std::string& directory, const std::string& compressedDirectory,
                       const std::string& aliasFileName, const std::string& password) {
    // The added empty part makes "maps/td" and "maps/td/" alike, so both give "td". An alias of
    // mere blanks counts as none.
    const std::string name =
        Trim(aliasFileName).empty() ? (fs::path(directory) / "").parent_path().filename().string() : aliasFileName;
    const std::string path = compressedDirectory + "/" + name + ".zip";
    if (const auto bytes = CompressDirectoryBytes(directory, password); bytes && !Files::Write(path, *bytes))
        LogHelper::Write(path + " can't be written");
}

void UnCompressFile(const std::string& compressedFile, const std::string& directory, const std::string& password,
                    bool overWrite) {
    // Both checks stand outside the try, so their exceptions reach the caller. A failure while
    // unpacking is only logged, and files written before it stay.
    if (!Files::Exists(compressedFile)) Refuse("No such archive");
    if (!fs::is_directory(directory)) Refuse("No such folder");
    try {
        Unpack(Files::Read(compressedFile).value(), directory, password, overWrite);
    } catch (const std::exception& error) {
        LogHelper::Write(error.what());
    }
}

}  // namespace TD::ZipHelper
