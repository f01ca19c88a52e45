namespace Movra.Game;

/// <summary>The magic door. Once it is unlocked, a tap opens its screen.</summary>
public sealed class HeroResetItem : SceneItem
{
    /// <summary>Opens the magic door's screen.</summary>
    public override void ShowMenuBtn()
    {
        base.ShowMenuBtn();
        if (CheckUnlocked("MAGIC_GATE"))
            UIMagicDoor.Show();
    }
}
