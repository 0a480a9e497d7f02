/*
 * Checks the window in two ways. Some tests run the game as a process on an Xvfb screen and judge
 * it by the screen's pixels or by what xdotool reports; they start the screen first, read its
 * display number, and end it before the folder is deleted. The others stay in this process, where
 * they hand SDL events to WindowEvents.Handle and run a frame, or ask Window for sizes directly.
 */
using System.Buffers.Binary;
using System.Diagnostics;
using SDL;
using static SDL.SDL_EventType;

namespace EngineTests;

public class WindowTests
{
    /// <summary>
    /// The sample, the screen in the picture tests and the loops of LargestDifference share this
    /// size, so pixels can be compared one to one.
    /// </summary>
    const int Width = 240, Height = 420;

    [VirtualScreenFact]
    public void TheRealWindowShowsThePictureThatIsDrawnWithoutOne()
    {
        string folder = Directory.CreateTempSubdirectory("velmora-window-").FullName, shot = Path.Join(folder, "unseen.png");
        // With -displayfd 1 Xvfb picks a free display and writes its number to standard output,
        // where ReadLine waits for it. -fbdir keeps the screen's contents in a file, and -nocursor
        // keeps the pointer out of the picture.
        string[] options = ["-displayfd", "1", "-screen", "0", $"{Width}x{Height}x24", "-fbdir", folder, "-nocursor"];
        using var screen = VirtualScreen.Start("Xvfb", options);
        Process? shown = null;
        try
        {
            using var unseen = StartSample(folder, display: null, "-shotat", "0", shot, "-quitafter");
            Assert.True(unseen.WaitForExit(TimeSpan.FromMinutes(1)));
            var expected = Texture.TryDecode(File.ReadAllBytes(shot))!;
            // Two blank pictures would also be equal, so the expected one must first prove that it
            // shows something.
            Assert.True(expected.GetPixel(Width / 2, Height / 2) is { R: > 0.6f, B: < 0.4f }, "The ball is orange.");

            shown = StartSample(folder, $":{screen.StandardOutput.ReadLine()}", "-quitafter", "90");
            int difference;
            // The window needs time to appear, so the comparison repeats until no channel is more
            // than 2 of 255 off. A game that exits ends the wait too, and the last difference is
            // then judged.
            while ((difference = LargestDifference(expected, Path.Join(folder, "Xvfb_screen0"))) > 2 && !shown.HasExited)
                Thread.Sleep(100);
            Assert.InRange(difference, 0, 2);
        }
        finally
        {
            shown?.Kill();
            End(screen);
            Directory.Delete(folder, recursive: true);
        }
    }

    [VirtualScreenFact]
    public void TheWindowOpensAtTheSizeThatThePlayerLastGaveIt()
    {
        string data = Directory.CreateTempSubdirectory("velmora-window-").FullName;
        // Without -noreset the screen would reset whenever its last client left, and here one game
        // follows another. Nine tenths of 1400 is 1260, and 1260 / 1.6 = 787.5 becomes the 787
        // expected first.
        using var screen = VirtualScreen.Start("Xvfb", ["-displayfd", "1", "-screen", "0", "1400x1200x24", "-nocursor", "-noreset"]);
        string display = $":{screen.StandardOutput.ReadLine()}", preferences = Path.Join(data, "preferences.json");
        // The sizes below must be remembered although this file cannot be read, and the file must
        // still hold the same text at the end.
        File.WriteAllText(preferences, "damaged");
        try
        {
            // 16:10, and without a card no larger.
            Assert.EndsWith("1260x787", PlayAndClose());
            // No player has hold of the window in the moment in which it appears.
            Assert.EndsWith("555x333", PlayAndClose("sleep", "0.5", "windowsize", "--sync", "555", "333"));
            Assert.EndsWith("555x333", PlayAndClose());
            // A size given by switch holds for that run alone: the start after it is back at
            // 555x333.
            using (var sized = StartSample(data, display))
                Assert.EndsWith($"{Width}x{Height}", Close(sized));
            Assert.EndsWith("555x333", PlayAndClose());
            // The game has yet to find out that its progress is lost.
            Assert.Equal("damaged", File.ReadAllText(preferences));
        }
        finally
        {
            End(screen);
            Directory.Delete(data, recursive: true);
        }

        // No -size is passed, so a remembered size can only come by way of the data folder, which
        // the runs share.
        string PlayAndClose(params string[] resize)
        {
            using var game = VirtualScreen.Start("dotnet", [typeof(PaintShop).Assembly.Location, "-data", data], display);
            return Close(game, resize);
        }

        // Answers with the size at the end.
        string Close(Process game, params string[] resize)
        {
            // The first --sync waits for a visible window, and the commands chained after it act
            // on the window found. The geometry is printed last, which is why the callers look at
            // the end of the text.
            string[] find = ["search", "--sync", "--onlyvisible", "--name", "Paint shop"];
            using var tool = VirtualScreen.Start("xdotool", [.. find, .. resize, "getwindowgeometry"], display);
            string said = tool.StandardOutput.ReadToEnd().TrimEnd();
            // Only after the tool has answered, as the window goes with the game.
            End(game);
            return said;
        }
    }

    /// <summary>No release reaches a window that is minimised.</summary>
    [VirtualScreenFact]
    public void TheFirstPressAfterAMinimisedOneCounts()
    {
        string folder = Directory.CreateTempSubdirectory("velmora-window-").FullName, picture = Path.Join(folder, "Xvfb_screen0");
        string[] options = ["-displayfd", "1", "-screen", "0", $"{Width}x{Height}x24", "-fbdir", folder, "-nocursor", "-noreset"];
        using var screen = VirtualScreen.Start("Xvfb", options);
        string display = $":{screen.StandardOutput.ReadLine()}";
        try
        {
            // A held press and a quick click each get a fresh game on the same screen.
            foreach (string press in new[] { "mousedown", "click" })
            {
                using var game = StartSample(folder, display, "-quitafter", "90");
                // Presses, hides the window with the button down, releases while it is hidden,
                // then shows and focuses it again. %1 is the window that the search found.
                Do("search --sync --onlyvisible --name Paint sleep 1 mousemove 120 100 mousedown 1 sleep 0.3 windowunmap %1 sleep 0.3 mouseup 1"
                    + " sleep 0.3 windowmap --sync %1 windowfocus --sync %1 sleep 0.5");
                // Taken once the window is back and before the press, so that a later change can
                // be put down to the press.
                byte[] before = File.ReadAllBytes(picture);
                // xdotool counts from the top: 420 - 63 = 357 is the label that SampleTests taps
                // at 63 from the bottom.
                Do($"mousemove 120 357 sleep 0.3 {press} 1");
                for (var waited = Stopwatch.StartNew(); waited.Elapsed.TotalSeconds < 10 && before.AsSpan().SequenceEqual(File.ReadAllBytes(picture));)
                    Thread.Sleep(100);
                Assert.False(before.AsSpan().SequenceEqual(File.ReadAllBytes(picture)), $"The label hears the {press}.");
                // After the mousedown round the button is still held on the shared screen, and the
                // next round has to begin with it up.
                Do("mouseup 1");
                End(game);
            }
        }
        finally
        {
            End(screen);
            Directory.Delete(folder, recursive: true);
        }

        void Do(string commands)
        {
            // The text is cut at each space, so no argument can contain one; the search above
            // therefore asks for Paint alone.
            using var tool = VirtualScreen.Start("xdotool", commands.Split(' '), display);
            tool.WaitForExit();
        }
    }

    /// <summary>
    /// At 2 ms a step the second press comes 2 ms after the first release and must count as the
    /// same click; at 40 ms both count.
    /// </summary>
    [Theory]
    [InlineData(2, 1)]
    [InlineData(40, 2)]
    public void AClickThatIsReportedTwiceIsOneAndADoubleClickIsTwo(ulong milliseconds, int clicks) => Rig.Run(200, 100, () =>
    {
        int heard = 0;
        ulong at = SDL3.SDL_GetTicksNS();
        foreach (var type in new[] { SDL_EVENT_MOUSE_BUTTON_DOWN, SDL_EVENT_MOUSE_BUTTON_UP, SDL_EVENT_MOUSE_BUTTON_DOWN, SDL_EVENT_MOUSE_BUTTON_UP })
        {
            // Time passes only in the stamps, which are nanoseconds: 2 ms adds 2,000,000 to each
            // event after the last.
            WindowEvents.Handle(new() { button = new() { type = type, button = 1, timestamp = at += milliseconds * 1_000_000 } }, density: 1);
            Rig.Frames();
            heard += Input.Mouse(MouseButton.Left).WentDown ? 1 : 0;
        }
        Assert.Equal(clicks, heard);
    });

    /// <summary>It lets go of the first as the second ends.</summary>
    [Fact]
    public void TwoQuickTapsOnATouchPadAreTwoClicks() => Rig.Run(200, 100, () =>
    {
        int heard = 0;
        ulong at = SDL3.SDL_GetTicksNS();
        // The first release and the second press are both stamped 151 ms after the start. A short
        // gap alone therefore cannot mark a repeat: here the first press lasted 150 ms, against 2
        // ms in the test above.
        foreach (var (type, later) in new[]
        {
            (SDL_EVENT_MOUSE_BUTTON_DOWN, 1), (SDL_EVENT_MOUSE_BUTTON_UP, 150), (SDL_EVENT_MOUSE_BUTTON_DOWN, 0), (SDL_EVENT_MOUSE_BUTTON_UP, 180),
        })
        {
            WindowEvents.Handle(new() { button = new() { type = type, button = 1, timestamp = at += (ulong)later * 1_000_000 } }, density: 1);
            Rig.Frames();
            heard += Input.Mouse(MouseButton.Left).WentDown ? 1 : 0;
        }
        Assert.Equal(2, heard);
    });

    [Fact]
    public void WhatTheWindowHearsReachesTheGame() => Rig.Run(200, 100, () =>
    {
        // One frame for each event, because WentDown and Began are asked about the frame just run.
        static void Hear(SDL_Event happened)
        {
            WindowEvents.Handle(happened, density: 2);
            Rig.Frames();
        }

        // Density 2 turns (10, 5) into (20, 10), and the game counts upwards from the bottom: 100
        // - 10 = 90.
        Hear(new() { button = new() { type = SDL_EVENT_MOUSE_BUTTON_DOWN, button = 3, x = 10, y = 5 } });
        Assert.Equal((new Vector2(20, 90), true), (Input.MousePosition, Input.Mouse(MouseButton.Right).WentDown));
        Hear(new() { wheel = new() { type = SDL_EVENT_MOUSE_WHEEL, y = -2 } });
        Assert.Equal(-2, Input.Wheel);
        Hear(new() { key = new() { type = SDL_EVENT_KEY_DOWN, key = SDL_Keycode.SDLK_N } });
        Assert.True(Input.Keyboard(Key.N).WentDown);

        // Fingers come as fractions of the window: 0.25 of 200 is 50, and 0.25 down from the top
        // of 100 is 75 up.
        Hear(new() { tfinger = new() { type = SDL_EVENT_FINGER_DOWN, x = 0.25f, y = 0.25f } });
        Assert.True(Input.Touches is [{ Id: not 0, Began: true, Position: { X: 50, Y: 75 } }]);
        Hear(new() { tfinger = new() { type = SDL_EVENT_FINGER_CANCELED } });
        Assert.True(Input.Touches[0].Ended);

        // N has been down since the key event above and no release is sent, yet it must not stay
        // pressed.
        Hear(new() { window = new() { type = SDL_EVENT_WINDOW_FOCUS_LOST } });
        Hear(new() { window = new() { type = SDL_EVENT_WINDOW_MINIMIZED } });
        Assert.Equal((false, true, false), (App.Focused, App.Paused, Input.Keyboard(Key.N).Pressed));
        Hear(new() { window = new() { type = SDL_EVENT_WINDOW_RESTORED } });
        Assert.False(App.Paused);
        // As an advert does.
        App.SetPaused(true);
        // Restoring lifted the pause that minimising had brought, but a pause set by the game
        // itself must outlast a window event.
        Hear(new() { window = new() { type = SDL_EVENT_WINDOW_MAXIMIZED } });
        Hear(new() { quit = new() { type = SDL_EVENT_QUIT } });
        Assert.Equal((true, true), (App.Paused, App.QuitRequested));
    });

    /// <summary>
    /// The last number counts complaints in the log. A huge size is cut to 4096 silently, while a
    /// zero, a missing number or a word falls back to the default size with one line.
    /// </summary>
    [Theory]
    [InlineData("300 533", 300, 533, 0)]
    [InlineData("99999 99999", 4096, 4096, 0)]
    [InlineData("300 0", Screen.DefaultWidth, Screen.DefaultHeight, 1)]
    [InlineData("300", Screen.DefaultWidth, Screen.DefaultHeight, 1)]
    [InlineData("wide high", Screen.DefaultWidth, Screen.DefaultHeight, 1)]
    public void ASizeThatMakesNoSenseIsSaidAndAHugeOneHasItsLimit(string size, int width, int height, int lines) =>
        Rig.Run(new Window("sample"), () =>
            Assert.Equal((width, height, lines), (Screen.Width, Screen.Height, Rig.CountLogged("-size wants"))), ["-headless", "-size", .. size.Split(' ')]);

    /// <summary>
    /// A height equal to the display's is kept, but a greater one ends at 1000, which leaves 80 of
    /// the 1080 for the title bar.
    /// </summary>
    [Theory]
    [InlineData(1920, 1080, 1920, 1080)]
    [InlineData(1000, 2000, 1000, 1000)]
    [InlineData(99999, 99999, 1920, 1000)]
    public void AWindowThatIsTooLargeEndsWhereItsTitleBarCanBeReached(int askedWidth, int askedHeight, int width, int height) =>
        Assert.Equal((width, height), Window.Within((1920, 1080), scale: 2, (askedWidth, askedHeight)));

    /// <summary>
    /// The tighter side gets nine tenths, the other follows at 16:10, and fractions are dropped:
    /// 1080 gives 972, and 972 * 1.6 = 1555.2 gives 1555. On the upright display the width is the
    /// tighter side, so 972 / 1.6 = 607.5 gives 607.
    /// </summary>
    [Theory]
    [InlineData(1920, 1080, 1555, 972)]
    [InlineData(3440, 1440, 2073, 1296)]
    [InlineData(1080, 1920, 972, 607)]
    public void TheFirstWindowIsWideWithinNineTenthsOfTheDisplay(int usableWidth, int usableHeight, int width, int height) =>
        Assert.Equal((width, height), Window.FittedTo((usableWidth, usableHeight)));

    [Fact]
    public void AWindowWithoutAreaKeepsItsLastPicture() => Rig.Run(30, 20, () =>
    {
        DeskLight.SetUp().Camera.Viewport = default;
        // Asked twice, to see that the log has one line in all and not one for each.
        Screen.Resize(0, 0);
        Screen.Resize(0, 0);
        Assert.Equal((30, 1), (Rig.Picture().Width, Rig.Lines.Length));
    });

    /// <summary>Asked kindly, the screen clears its socket away, and the game stores what it holds.</summary>
    static void End(Process running)
    {
        // A plain kill sends SIGTERM, which a process can answer by tidying up; Process.Kill would
        // end it on the spot.
        Process.Start("sh", ["-c", $"kill {running.Id}"]).WaitForExit();
        running.WaitForExit();
    }

    static Process StartSample(string data, string? display, params string[] switches) =>
        VirtualScreen.Start(
            "dotnet", [typeof(PaintShop).Assembly.Location, "-data", data, "-size", $"{Width}", $"{Height}", .. switches], display);

    /// <summary>The screen's file is a header, a table of colours, then rows of blue, green, red and a spare from the top.</summary>
    static int LargestDifference(Texture expected, string screenFile)
    {
        byte[] file = File.ReadAllBytes(screenFile);
        int Field(int index) => BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(index * 4));
        // Field 0 is the header's length, field 19 the number of colours at 12 bytes each, and
        // field 12 the bytes in a row, which may be more than the pixels fill.
        int first = Field(0) + Field(19) * 12, bytesInARow = Field(12), largest = 0;
        for (int pixel = 0; pixel < Width * Height; pixel++)
        {
            // The texture's rows start at the bottom and the screen's at the top, so pixel 0 is
            // looked up in screen row 419.
            int onScreen = first + (Height - 1 - pixel / Width) * bytesInARow + pixel % Width * 4;
            // Red, channel 0, lies at byte 2 on the screen and blue, channel 2, at byte 0. Alpha
            // and the spare byte are left out.
            for (int channel = 0; channel < 3; channel++)
                largest = Math.Max(largest, Math.Abs(file[onScreen + 2 - channel] - expected.Pixels[pixel * 4 + channel]));
        }
        return largest;
    }
}
