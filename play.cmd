@echo off
rem Starts the game on Windows. It is built at the first start, and again when this folder has got new commits.
setlocal
cd /d "%~dp0"
set program=src\Window\bin\Release\net10.0\ovmod.exe
set state=no commits
for %%f in (.git\logs\HEAD) do if exist %%f set state=%%~zf
set built=
if exist .build\windows-built set /p built=<.build\windows-built
if exist %program% if "%built%"=="%state%" goto start

echo Building the game. The first time takes some minutes.
call dotnet build src\Window -v:q -nologo -p:RunAnalyzers=false
if errorlevel 1 (
  echo The game could not be built. It needs the .NET 10 SDK, which this command installs:
  echo winget install Microsoft.DotNet.SDK.10
  pause
  exit /b 1
)
if not exist .build mkdir .build
>.build\windows-built echo %state%

:start
start "" %program% %*
