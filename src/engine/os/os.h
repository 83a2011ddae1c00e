// The operating system. Nothing else in src/ calls it, except through SDL and other portable libraries.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>

namespace Os {

// --- Files

std::string ProgramFolder();  // where the executable lies
// False if another process has locked this folder. The lock ends with the process, even after a crash.
bool LockFolder(const std::string& folder);
// Atomic, and on the disk when it returns: a failure or a power cut leaves the old content.
bool ReplaceFile(const std::string& path, std::string_view bytes, std::string* error);
// The file's bytes, without reading those that nobody looks at. Null if it can't be read.
std::shared_ptr<const std::string_view> MapFile(const std::string& path);

// --- Time

int64_t BootMilliseconds();  // since the device started, sleep included

struct Zone {
    int seconds;            // local time's offset from UTC
    bool isDaylightSaving;  // included in `seconds`
};
Zone ZoneAt(int64_t utcSeconds);

// --- The device

std::string Language();  // "pt-BR"
std::string DeviceModel();
std::string SystemName();  // with its version
int DeviceMegabytes();     // of memory

// --- This process

struct Memory {  // bytes
    size_t resident, heap, allocated, unused;
};
Memory MemoryInUse();
void EndIfDisplayIsLost();  // at once, as if killed; call it with a window open
void ReturnFreedBuffers();  // call it at the start; otherwise large freed buffers may stay in the heap

std::string ClassName(const std::type_info& type);
std::string ExceptionClass();  // of the exception that is being handled
std::string Backtrace();       // one stack frame per line, with offsets for addr2line

}  // namespace Os
