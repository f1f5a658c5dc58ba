# The libraries from Debian, each under one name for room(... LIBS ...).
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(CURL REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(SQLite3 REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)

function(pkg_library NAME)
    pkg_check_modules(${NAME} REQUIRED IMPORTED_TARGET ${ARGN})
    add_library(${NAME} INTERFACE)
    target_link_libraries(${NAME} INTERFACE PkgConfig::${NAME})
endfunction()

pkg_library(SDL2 sdl2)
pkg_library(SDL2_image SDL2_image)
pkg_library(Vorbis vorbisfile)
pkg_library(OpenGLES glesv2)
pkg_library(PNG libpng)
pkg_library(FreeType freetype2)
pkg_library(HarfBuzz harfbuzz)
pkg_library(ImGui imgui)

add_library(HttpServer INTERFACE)
target_link_libraries(HttpServer INTERFACE cpp-httplib Threads::Threads)

add_library(PathFinding INTERFACE)   # with Detour and its crowd; headers are <recastnavigation/...>
target_link_libraries(PathFinding INTERFACE DetourCrowd Detour Recast)
