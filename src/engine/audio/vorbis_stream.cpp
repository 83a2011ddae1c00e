/*
 * Decodes an Ogg Vorbis file held in memory into 16 bit stereo. Open wraps the bytes for
 * vorbisfile, seeks to the start position and checks the format; Read opens the stream if needed,
 * then decodes until the buffer is full and pads the rest with silence. The bytes are read in
 * place, so the stream shares ownership of the file.
 */
#include "engine/audio/vorbis_stream.h"

#include <SDL.h>

#include <cstring>

VorbisStream::~VorbisStream() {
    if (_isOpen) ov_clear(&_decoder);
}

bool VorbisStream::Open() {
    SDL_RWops* const memory = SDL_RWFromConstMem(_file->data(), int(_file->size()));
    if (!memory) return false;
    const ov_callbacks calls = {[](void* to, size_t size, size_t count, void* from) {
                                    return SDL_RWread(static_cast<SDL_RWops*>(from), to, size, count);
                                },
                                [](void* from, ogg_int64_t offset, int whence) {
                                    return SDL_RWseek(static_cast<SDL_RWops*>(from), offset, whence) < 0 ? -1 : 0;
                                },
                                [](void* from) { return SDL_RWclose(static_cast<SDL_RWops*>(from)); },
                                [](void* from) { return long(SDL_RWtell(static_cast<SDL_RWops*>(from))); }};
    if (ov_open_callbacks(memory, &_decoder, nullptr, 0, calls)) {
        // A failed ov_open_callbacks leaves closing to the caller.
        SDL_RWclose(memory);
        return false;
    }
    _isOpen = true;  // from here on, ov_clear closes `memory` too
    const vorbis_info* info = ov_info(&_decoder, -1);
    _isMono = info->channels == 1;
    if (_from > 0) ov_time_seek(&_decoder, _from);
    return info->rate == 44100 && info->channels <= 2 && ov_pcm_total(&_decoder, -1) > 0;
}

void VorbisStream::Read(char* samples, int bytes) {
    if (!_isOpen) Open();
    while (_isOpen && bytes > 0) {
        // Mono fills only the first half: for 4096 bytes, up to 2048 are decoded, then doubled
        // below.
        long read = ov_read(&_decoder, samples, _isMono ? bytes / 2 : bytes, 0, 2, 1, nullptr);
        if (read == OV_HOLE) continue;
        // 0 is the end of the file; ov_pcm_seek returns 0 when the jump back worked, and the loop
        // goes on.
        if (read < 0 || (read == 0 && (!_loops || ov_pcm_seek(&_decoder, 0)))) break;
        if (_isMono) {
            auto* const both = reinterpret_cast<Sint16*>(samples);
            // Runs backwards, since going forwards would overwrite samples not yet copied.
            for (long i = read / 2; i-- > 0;) both[2 * i] = both[2 * i + 1] = both[i];
            read *= 2;
        }
        samples += read;
        bytes -= int(read);
    }
    std::memset(samples, 0, size_t(bytes));
}
