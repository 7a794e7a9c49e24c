#pragma once

namespace poker {

struct ShowUserOptions {};  // name, photo and account
struct ShowLicense {};
struct ShowSupport {};  // questions with answers, and a way to write to the staff

}  // namespace poker
