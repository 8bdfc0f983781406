@echo off
rem The same as "play", for Windows.
setlocal
cd /d "%~dp0"
set project=src/Play
if "%~1"=="gallery" set project=tests/Gallery
if "%~1"=="bench" set project=tests/Gallery
dotnet run -c Release --project tools/ContentBuilder || exit /b 1
dotnet run -c Release --project %project% -- %*
