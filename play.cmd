@echo off
rem The same as "play", for Windows.
setlocal
set "root=%~dp0"
pushd "%root%"
rem Nothing waits for the audit of the packages: a firewall can hold that up for minutes.
set NuGetAudit=false
set BuildContent=false
where dotnet >nul 2>nul
if errorlevel 1 (
    echo The .NET SDK 10 is needed and was not found. Install it, then start this again.
    goto failed
)
set project=src\Play
if "%~1"=="gallery" set project=tests\Gallery
if "%~1"=="bench" set project=tests\Gallery
for %%p in (%project%) do set program=%project%\bin\Release\net10.0\%%~np.dll
set stamp=out\stamps\%project:\=-%-windows

rem Builds nothing when no file has changed since the last time.
if not exist %program% goto build
if not exist %stamp% goto build
powershell -NoProfile -ExecutionPolicy Bypass -File tools\changed.ps1 %stamp% src tests tools content
if not errorlevel 1 goto run

:build
echo Building %project%; the first time takes some minutes.
if not exist out\stamps mkdir out\stamps
rem What changes while it builds is newer than the stamp; new folders for its output would be, too.
for /d %%p in (src\* tests\* tools\*) do if exist %%p\*.csproj mkdir %%p\bin %%p\obj 2>nul
type nul > %stamp%.new
dotnet build %project% -c Release -v q --nologo || goto failed
dotnet run -c Release --project tools\ContentBuilder || goto failed
move /y %stamp%.new %stamp% >nul

:run
popd
dotnet "%root%%program%" %* || goto failed
exit /b 0

:failed
pause
exit /b 1
