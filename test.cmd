@echo off
rem The same as "test", for Windows.
setlocal
cd /d "%~dp0"
rem Nothing waits for the audit of the packages: a firewall can hold that up for minutes.
set NuGetAudit=false
set BuildContent=false
echo Building; the first time takes some minutes.
dotnet build Willowgate.slnx -c Release -v q --nologo || exit /b 1
dotnet tools\ContentBuilder\bin\Release\net10.0\ContentBuilder.dll || exit /b 1
set failed=0
for %%p in (Engine.Tests Client.Tests) do dotnet tests\%%p\bin\Release\net10.0\%%p.dll %* || set failed=1
if "%~1"=="" dotnet format Willowgate.slnx --verify-no-changes --no-restore || set failed=1
exit /b %failed%
