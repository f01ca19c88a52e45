namespace Movra.Game;

/// <summary>A cell whose content this client doesn't know.</summary>
public class UIMapUnknown : WorldScreen
{
    public static void Show(JsonTree data) =>
        Open("MapUnknownUI", "k", data.GetInt("k"), "x", data.GetInt("x"), "y", data.GetInt("y"));

    protected override void Draw() => SetText("pos", PlaceText(Args));
}
