#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <fcntl.h>
#include <malloc.h>
#include <sys/file.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <fstream>

#include "engine/os/os.h"

namespace {

class Handle {
public:
    Handle(const std::string& path, int flags) : _descriptor(open(path.c_str(), flags | O_CLOEXEC, 0644)) {}
    ~Handle() { Close(); }
    Handle(const Handle&) = delete;
    Handle& operator=(const Handle&) = delete;
    explicit operator bool() const { return _descriptor >= 0; }
    int Descriptor() const { return _descriptor; }
    bool Close() {
        const int descriptor = _descriptor;
        _descriptor = -1;
        return descriptor < 0 || close(descriptor) == 0;
    }

private:
    int _descriptor;
};

bool WriteAll(int file, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t count = write(file, bytes.data(), bytes.size());
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) return false;
        bytes.remove_prefix(size_t(count));
    }
    return true;
}

bool WriteNew(const std::string& path, std::string_view bytes) {
    Handle file(path, O_WRONLY | O_CREAT | O_TRUNC);
    return file && WriteAll(file.Descriptor(), bytes) && fsync(file.Descriptor()) == 0 && file.Close();
}

std::string Demangle(const char* name) {
    const std::unique_ptr<char, decltype(&std::free)> text(abi::__cxa_demangle(name, nullptr, nullptr, nullptr),
                                                           &std::free);
    return text ? text.get() : name;
}

utsname System() {
    utsname system{};
    uname(&system);
    return system;
}

}  // namespace

namespace Os {

std::string ProgramFolder() {
    std::error_code unknown;
    return std::filesystem::read_symlink("/proc/self/exe", unknown).parent_path();
}

bool LockFolder(const std::string& folder) {
    const int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);  // stays open
    return handle < 0 || flock(handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

bool ReplaceFile(const std::string& path, std::string_view bytes, std::string* error) {
    const std::string temporary = path + ".new", folder = std::filesystem::path(path).parent_path();
    if (WriteNew(temporary, bytes) && rename(temporary.c_str(), path.c_str()) == 0) {
        const Handle directory(folder.empty() ? "." : folder, O_RDONLY | O_DIRECTORY);
        if (directory) fsync(directory.Descriptor());  // the rename must survive a power cut too
        return true;
    }
    if (error) *error = std::strerror(errno);
    unlink(temporary.c_str());
    return false;
}

std::shared_ptr<const std::string_view> MapFile(const std::string& path) {
    const Handle file(path, O_RDONLY);
    struct stat info {};
    if (!file || fstat(file.Descriptor(), &info) != 0 || !S_ISREG(info.st_mode)) return nullptr;
    const auto size = size_t(info.st_size);
    void* start = mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file.Descriptor(), 0);
    if (start == MAP_FAILED) return nullptr;
    return {new std::string_view(static_cast<const char*>(start), size), [start, size](const std::string_view* bytes) {
                munmap(start, size);
                delete bytes;
            }};
}

int64_t BootMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return int64_t(time.tv_sec) * 1000 + time.tv_nsec / 1'000'000;
}

Zone ZoneAt(int64_t utcSeconds) {
    const std::time_t moment = utcSeconds;
    std::tm parts{};
    localtime_r(&moment, &parts);
    return {int(parts.tm_gmtoff), parts.tm_isdst > 0};
}

std::string Language() {
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(name);
        if (!value || !*value) continue;
        std::string language = value;  // "de_DE.UTF-8"
        language.resize(std::min(language.find_first_of(".@"), language.size()));
        std::ranges::replace(language, '_', '-');
        return language;
    }
    return "en";
}

std::string DeviceModel() {
    return System().machine;
}

std::string SystemName() {
    const utsname system = System();
    return std::string(system.sysname) + " " + system.release;
}

int DeviceMegabytes() {
    return int(int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20);
}

Memory MemoryInUse() {
    size_t all = 0, resident = 0;  // pages
    std::ifstream("/proc/self/statm") >> all >> resident;
    const struct mallinfo2 heap = mallinfo2();
    return {resident * size_t(sysconf(_SC_PAGESIZE)), heap.arena + heap.hblkhd, heap.uordblks + heap.hblkhd,
            heap.fordblks};
}

// Xlib would call exit() in the middle of a frame, whose objects are then destroyed while they are in use.
void EndIfDisplayIsLost() {
    void* const xlib = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);  // SDL has loaded it, unless it uses Wayland
    using SetHandler = void* (*)(int (*)(void*));
    const auto setHandler = SetHandler(xlib ? dlsym(xlib, "XSetIOErrorHandler") : nullptr);
    if (setHandler) setHandler([](void*) -> int { _exit(1); });
}

void ReturnFreedBuffers() {
    mallopt(M_MMAP_THRESHOLD, 256 << 10);  // by default the threshold grows with the buffers that are freed
}

std::string ClassName(const std::type_info& type) {
    return Demangle(type.name());
}

std::string ExceptionClass() {
    return Demangle(abi::__cxa_current_exception_type()->name());
}

std::string Backtrace() {
    void* frames[48];
    const int count = backtrace(frames, int(std::size(frames)));
    const std::unique_ptr<char*, decltype(&std::free)> names(backtrace_symbols(frames, count), &std::free);
    std::string trace;
    for (int i = 1; names && i < count; i++) trace += std::string(names.get()[i]) + "\n";
    return trace;
}

}  // namespace Os
