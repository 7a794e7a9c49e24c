#pragma once

namespace poker {

struct ShowUserOptions {};  // name, photo and account
struct ShowLicense {};

}  // namespace poker
