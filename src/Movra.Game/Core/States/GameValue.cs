namespace Movra.Game;

/// <summary>The battle speeds that the player can choose from.</summary>
public static class GameValue
{
    public const float Time_Scale_1 = 1;
    public const float Time_Scale_2 = 2.4f;
    public const float Time_Scale_3 = 3.4f;
}
