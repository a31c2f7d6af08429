# The fonts come from packages, like the libraries. They are copied to the build folder, where the engine searches for
# them.
foreach(font roboto/unhinted/RobotoCondensed-Medium.ttf roboto/unhinted/RobotoCondensed-Bold.ttf
    roboto/unhinted/RobotoCondensed-BoldItalic.ttf wqy/wqy-microhei.ttc tlwg/Loma.ttf
    lohit-devanagari/Lohit-Devanagari.ttf)
  if(NOT EXISTS /usr/share/fonts/truetype/${font})
    message(FATAL_ERROR "The font ${font} is missing; tools/install-packages installs it.")
  endif()
  file(COPY /usr/share/fonts/truetype/${font} DESTINATION ${CMAKE_BINARY_DIR}/fonts FOLLOW_SYMLINK_CHAIN)
endforeach()
