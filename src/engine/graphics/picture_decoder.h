// Reads pictures on a thread of its own.
#pragma once
#include <condition_variable>
#include <deque>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/graphics/renderer.h"

struct DecodedPicture {
    void* owner;
    std::string file;
    bool mipmaps;
    std::vector<Pixels> levels;  // each half as large as the one before; none: the file can't be read
};

class PictureDecoder {
public:
    ~PictureDecoder() { Stop(); }
    void Add(void* owner, std::string file, bool mipmaps);
    // What is done. `wait`: at least one, unless nothing is left to do.
    std::vector<DecodedPicture> Take(bool wait);
    void Stop();  // forgets everything; Add starts it again

private:
    void Work();

    std::mutex _mutex;
    std::condition_variable _changed;
    std::thread _thread;
    std::deque<DecodedPicture> _jobs;
    std::vector<DecodedPicture> _done;
    bool _busy = false, _ends = false;
};
