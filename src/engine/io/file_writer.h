// Writes save files on a background thread, with a journal. The latest write to a file wins. A failed write is logged
// once and retried with the next save.
#pragma once
#include <condition_variable>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <thread>

class FileWriter {
public:
    FileWriter() = default;
    ~FileWriter();  // calls Finish
    FileWriter(const FileWriter&) = delete;
    FileWriter& operator=(const FileWriter&) = delete;

    // The writes of one frame are one transaction (say, a price and what it bought): even after a crash, all or none
    // take effect. All files must be in the same folder. The log line of a failure begins with `task`.
    void Write(std::string path, std::string bytes, std::string_view task = "");
    void NextFrame();  // sends the writes so far to the thread; the frame loop calls it for SaveWriter()
    bool Finish();     // blocks until all is written; returns false if a write failed
    // Replays the journal of an interrupted transaction. Call it before reading from the folder.
    void Recover(const std::string& folder);

private:
    struct File {
        std::string bytes, task;
    };
    using Files = std::map<std::string, File>;  // by path
    void SendFrame();
    void Run();
    bool WriteAll(const Files& files);

    std::mutex _guard;
    std::condition_variable _wake, _done;
    Files _frame;                           // writes of the current frame
    Files _dirty;                           // writes of earlier frames, until their whole batch is on disk
    std::set<std::string> _loggedFailures;  // paths whose failure was logged; writer thread only
    bool _isDue = false, _busy = false, _stop = false;
    std::thread _thread;
};

FileWriter& SaveWriter();
