namespace Movra.Game;

/// <summary>The magic door.</summary>
public sealed class HeroResetItem : SceneItem
{
    public override void ShowMenuBtn()
    {
        base.ShowMenuBtn();
        if (CheckUnlocked("MAGIC_GATE"))
            UIMagicDoor.Show();
    }
}
