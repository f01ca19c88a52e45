namespace Movra.Game;

/// <summary>Advice on healthy play, shown before the world is entered.</summary>
public class UIGameAdvice : XUI
{
    public UIGameAdvice() => uiType = UI_TYPE.FULL_SCREEN;
}
