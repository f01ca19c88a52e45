namespace Movra.Game;

/// <summary>The magic door.</summary>
public sealed class HeroResetItem : SceneItem
{
    public override void ShowMenuBtn()
    {
        base.ShowMenuBtn();
        if (MayEnter("MAGIC_GATE"))
            UIMagicDoor.Show();
    }
}
