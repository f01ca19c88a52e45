namespace Movra.Game;

/// <summary>Explains why members of an alliance should settle near each other.</summary>
public class UIStrongestUnionEditorLocationInfo : XUnionUI
{
    protected override bool IsForMembers => true;

    public static void Show() => Open("StrongestUnionEditorLocationInfoUI");
}
