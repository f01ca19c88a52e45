namespace Movra.Game;

/// <summary>Shows advice on healthy playing before the game begins.</summary>
public class UIGameAdvice : XUI
{
    public UIGameAdvice() => uiType = UI_TYPE.FULL_SCREEN;
}
