namespace Movra.Game;

/// <summary>The panel of a cell with an object that this version of the client doesn't know.</summary>
public class UIMapUnknown : WorldScreen
{
    public static void Show(JsonTree data) =>
        Open("MapUnknownUI", "k", data.GetInt("k"), "x", data.GetInt("x"), "y", data.GetInt("y"));

    protected override void Draw() => SetText("pos", PositionText(Args));
}
