namespace Movra.Game;

/// <summary>Tells why allies settle near each other.</summary>
public class UIStrongestUnionEditorLocationInfo : XUnionUI
{
    protected override bool IsForMembers => true;

    public static void Show() => Open("StrongestUnionEditorLocationInfoUI");
}
