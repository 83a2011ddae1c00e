#include "engine/audio/vorbis_stream.h"

#include <cstdio>
#include <cstring>

VorbisStream::~VorbisStream() {
    if (_isOpen) ov_clear(&_decoder);
}

bool VorbisStream::Open() {
    FILE* const memory = fmemopen(const_cast<char*>(_file->data()), _file->size(), "rb");
    if (!memory) return false;
    if (ov_open(memory, &_decoder, nullptr, 0)) {
        std::fclose(memory);
        return false;
    }
    _isOpen = true;  // and closes `memory` with the decoder
    const vorbis_info* info = ov_info(&_decoder, -1);
    return info->rate == 44100 && info->channels == 2 && ov_pcm_total(&_decoder, -1) > 0;
}

void VorbisStream::Read(char* samples, int bytes) {
    if (!_isOpen) Open();
    while (_isOpen && bytes > 0) {
        const long read = ov_read(&_decoder, samples, bytes, 0, 2, 1, nullptr);
        if (read == OV_HOLE) continue;
        if (read < 0 || (read == 0 && (!_loops || ov_pcm_seek(&_decoder, 0)))) break;
        samples += read;
        bytes -= int(read);
    }
    std::memset(samples, 0, size_t(bytes));
}
