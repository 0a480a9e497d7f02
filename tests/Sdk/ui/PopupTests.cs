/*
 * Checks the stack of popups, their opening and closing animation, loading by name, and switching
 * between menus. Open builds a manager with ready-made popups under one store and writes each of
 * its events into a list; a change is noted as the names on the stack, bottom first, so "BA" means
 * A is on top. Tests drive the manager and compare that list, the stack and the nodes' state.
 * UIWrapper is the static way to the same stack.
 */
using Tarvik.UI;

namespace SdkTests;

public class PopupTests
{
    readonly List<string> events = [];

    sealed class Listener : Component
    {
        /// <summary>
        /// Static, since the test never holds the Listener that is made from the template; Open
        /// empties it for each test.
        /// </summary>
        public static readonly List<string> Heard = [];

        /// <summary>
        /// These neither override nor implement anything, so their names are what ties them to the
        /// calls: renaming one silences it.
        /// </summary>
        public void OnUIPopupAwake() => Heard.Add("awake");
        public void OnUIPopupEnable() => Heard.Add("enable");
        public void OnUIPopupStart() => Heard.Add("start");
    }

    UIManager Open(params string[] names)
    {
        Listener.Heard.Clear();
        var store = CanvasRect.Create("store", Canvas.Create("popups").Node);
        var manager = new Node("manager").Add(new UIManager { rootStorePopup = store });
        // The popups are made under the store, whose child order the tests read as the drawing
        // order.
        manager.popups.AddRange(names.Select(name => CanvasRect.Create(name, store.Node).Node.Add<UIPopup>()));
        manager.onUIPopupBeforeOpen += () => events.Add("opening");
        manager.onUIPopupBeforeClose += () => events.Add("closing");
        manager.onUIPopupChanged += () => events.Add(Stack(manager));
        return manager;
    }

    static string Stack(UIManager manager) => string.Concat(manager.GetAllPopupStack().Select(popup => popup.Node.Name));

    [Fact]
    public void PopupsStackAndCloseInOrder() => Rig.Run(() =>
    {
        var manager = Open("A", "B", "C");
        foreach (string name in (string[])["A", "B", "A", "C"])
            manager.OpenPopup(name);
        // Opening A again moves it to the top rather than adding it twice: AB becomes BA.
        Assert.Equal(["opening", "A", "opening", "AB", "opening", "BA", "opening", "BAC"], events);
        Assert.Equal(["B", "A", "C"], manager.rootStorePopup!.Node.Children.Select(child => child.Name));

        manager.popups[1].isFullScreen = true;
        // B is full screen and counts as such although A and C lie above it.
        Assert.False(UIWrapper.IsFree_UIPopupFullScreen);
        manager.ClosePopup("A");
        // Closing from the middle of the stack leaves the rest in order and C on top.
        Assert.Equal(("BC", "C", false), (Stack(manager), manager.currentActivePopup!.Node.Name, manager.popups[0].Node.Active));
        events.Clear();
        manager.popups[2].Node.DestroyNow();
        // A destroyed popup is gone from the stack without having been closed.
        Assert.Equal("B", manager.GetTopMostPopupStack()!.Node.Name);
        manager.OpenPopup("A");
        events.Clear();
        manager.CloseAllPopup();
        // With BA on the stack, A goes first and then B, each with its own pair of events.
        Assert.Equal(["closing", "B", "closing", ""], events);
        Assert.Empty(UIWrapper.GetAllPopupStack());
    });

    [Fact]
    public void APopupOpenedWhileItClosesStays() => Rig.Run(() =>
    {
        var manager = Open("A", "B");
        var popup = manager.popups[0];
        // The child has to exist before the animation is added; its scale is what the test
        // watches.
        var viewport = CanvasRect.Create("Viewport", popup.Node).Node;
        popup.Node.Add<UIAnimationLightPopup>();
        manager.OpenPopup(popup);
        float largest = 0;
        for (int frame = 0; frame < 20; frame++)
        {
            Rig.Frames();
            largest = MathF.Max(largest, viewport.OwnScale.X);
        }
        // The viewport swells past its full size on the way in and then settles at exactly 1.
        Assert.InRange(largest, 1.03f, 1.06f);
        Assert.Equal((1, 1), (viewport.OwnScale.X, popup.canvasGroup!.Alpha));

        manager.ClosePopup(popup);
        Rig.Frames(8);
        // Proves that the fade is still under way, so that the next open really interrupts it.
        Assert.InRange(popup.canvasGroup.Alpha, 0.01f, 0.99f);
        manager.OpenPopup(popup);
        Rig.Seconds(1);
        Assert.Equal((true, 1), (popup.Node.Active, popup.canvasGroup.Alpha));
        manager.ClosePopup(popup);
        Rig.Seconds(0.2);
        // Closing lasts longer than 0.2 seconds and less than 0.4; the node stays active until it
        // is done.
        Assert.True(popup.Node.Active);
        Rig.Seconds(0.2);
        Assert.False(popup.Node.Active);

        // One that is destroyed while it comes in leaves nothing behind.
        manager.OpenPopup(popup);
        Rig.Frames(3);
        popup.Node.Destroy();
        Rig.Frames(20);
        manager.OpenPopup("B");
        Assert.Equal("B", Stack(manager));
    });

    [Fact]
    public void UnknownPopupsAreLoadedOnce() => Rig.Run(() =>
    {
        PopupCatalogue.AddTemplate("Loaded", () =>
        {
            var popup = CanvasRect.Create("template", null).Node;
            popup.Add<Listener>();
            return popup;
        });
        PopupCatalogue.AddScene("Staged", () => CanvasRect.Create("anything", null).Node);
        UIWrapper.OpenPopup("Loaded", _ => events.Add("nobody hears this"));
        var manager = Open();

        int calls = 0;
        manager.OpenPopup("Loaded", _ => calls++);
        manager.OpenPopup("Loaded", _ => calls++);
        Assert.Equal(1, Rig.CountLogged("Popup 'Loaded' is already loading."));
        Rig.Frames(10);
        // The second request comes while the first is loading: it is logged and its callback
        // dropped, so one call is counted.
        Assert.Equal((1, "Loaded"), (calls, Stack(manager)));
        Assert.Equal(["awake", "enable", "start"], Listener.Heard);
        manager.OpenPopup("Loaded", _ => calls++);
        // The popup is there by now, so the callback runs before OpenPopup returns. One message is
        // added, not three, so no second copy was made.
        Assert.Equal((2, 4), (calls, Listener.Heard.Count));

        manager.OpenPopup("Staged");
        manager.OpenPopup("Nowhere");
        Rig.Frames(10);
        // Popups go by their catalogue name, not by that of the node they were made from, and the
        // plain node of "Staged" ends up as a popup too.
        Assert.Equal("LoadedStaged", Stack(manager));
        Assert.Equal(2, Rig.CountLogged("'Nowhere'"));
        Assert.Equal(manager.rootStorePopup!.Node, manager.GetTopMostPopupStack()!.Node.Parent);
    });

    [Fact]
    public void OneMenuShowsAtATime() => Rig.Run(() =>
    {
        var canvas = Canvas.Create("menus").Node;
        UIMenu[] menus = [.. ((string[])["Home", "Shop"]).Select(name => CanvasRect.Create(name, canvas).Node.Add<UIMenu>())];
        menus[1].Node.Active = false;
        var manager = new Node("manager").Add(new UIManager { menus = [.. menus] });
        Assert.Equal(menus[0], manager.currentActiveMenu);
        manager.OpenMenu_Stack("Shop");
        Assert.Equal((false, true, menus[0]), (menus[0].Node.Active, menus[1].Node.Active, menus[1].previousMenu));
        menus[1].nextMenu = menus[0];
        manager.NextMenu();
        manager.OpenMenu("Nowhere");
        // Opening a menu that does not exist leaves the current one showing.
        Assert.Equal((true, false), (menus[0].Node.Active, menus[1].Node.Active));
    });
}
