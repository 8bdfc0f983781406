@echo off
rem The same as "play", for Windows.
setlocal
set root=%~dp0
pushd "%root%"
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
powershell -NoProfile -ExecutionPolicy Bypass -File tools\changed.ps1 %stamp% src tests tools content
if not errorlevel 1 goto run
dotnet build %project% -c Release -v q --nologo || goto failed
dotnet run -c Release --project tools\ContentBuilder || goto failed
if not exist out\stamps mkdir out\stamps
type nul > %stamp%

:run
popd
dotnet "%root%%program%" %* || goto failed
exit /b 0

:failed
pause
exit /b 1
