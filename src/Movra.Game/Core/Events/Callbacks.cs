namespace Movra.Game;

/// <summary>Receives an event. The event is only valid during the call.</summary>
public delegate void CsCallbackFunc(XEvent e);

public delegate void UIEventCallback(JsonTree arguments);

public delegate void XCallbackFunc(JsonTree arguments);

public delegate void StdCallbackFunc();

public delegate void ObjCallbackFunc(SceneObject? obj);
