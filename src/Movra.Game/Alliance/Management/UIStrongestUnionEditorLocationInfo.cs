namespace Movra.Game;

/// <summary>Tells why allies settle near each other.</summary>
public class UIStrongestUnionEditorLocationInfo : XUnionUI
{
    public static void Show() => Open("StrongestUnionEditorLocationInfoUI");
}
