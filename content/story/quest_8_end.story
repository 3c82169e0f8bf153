# All stars are back but one, and somebody has eaten most of the clouds.
scene scenario_bg_clouds.png scenario_title_8.png bgm011_scenario_tension_comedy.ogg
enter left scenario_chara_fox.png "ヒバナ"
say left "これで 空の星は みんな……|あれ？ 雲が へってない？"
enter-facing right scenario_chara_panda.png "モチ"
sway right
say right "もぐもぐ……|ここの雲、おもちの 味が する。"
say left "それ、ぼくらの はしごだよ！|どうやって おりるの！？"
hop right
say right "きみも さっき たべてたよ。|だいじょうぶ、せなかに のって。|ころがるのは とくいなんだ。"
quake
tell "モチは ごろごろ ころがって、|みんなを 岬の 入口まで|はこんで くれました。"
curtain
