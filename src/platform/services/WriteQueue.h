// Waiting for writeFileSoon over several frames.
#pragma once

namespace platform {

// True while the background thread is writing. Once it is false, finishWriting() returns at once.
bool isWritingFiles();

}  // namespace platform
