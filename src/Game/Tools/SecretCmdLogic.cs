using Varrowmede.Runtime;

namespace Varrowmede.Tools;

/// <summary>Keeps the place of hidden developer commands; there are none.</summary>
public sealed class SecretCmdLogic : KLogicBase;
